/*
 * Checks images that are given a picture by name: how the name is resolved, when the picture is
 * loaded and unloaded, and how the slam animation treats such an image. Pictures are counted by
 * the images that show them, and a Ref turns false once its picture is unloaded, so the tests hold
 * a Ref merely to watch for that moment. The last test steps an animation through interruption,
 * deactivation and reactivation.
 */
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/render/Pictures.h"
#include "engine/render/Sprite.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextureImage.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

// Deriving from Stage as well as Test lets the tests call Frame and TakeErrors directly.
struct ImageByName : Test, Stage {
    ImageByName()
        : Stage(Content::Shipped)
    {}

    // The name is pasted into the template text without escaping, so it must contain no quotes or
    // backslashes. The name coin becomes the value of "DynamicImage" as it stands.
    static Ref<DynamicImage> Make(const std::string& spriteName)
    {
        const std::string text = R"({"look": "Icon", "DynamicImage": ")" + spriteName + "\"}";
        return Instantiate(Templates::Parse(text))->GetComponent<DynamicImage>();
    }

    // An image without a sprite gives an empty string, so a test can compare names without
    // checking for null first.
    static std::string Shown(Ref<DynamicImage> picture)
    {
        const Ref<Sprite> sprite = picture->image()->ShownSprite();
        return sprite ? sprite->Name() : "";
    }
};

TEST_F(ImageByName, ShowsTheNameOfItsSourceAndKeepsItsLook)
{
    const Ref<DynamicImage> picture = Make("coin");
    EXPECT_EQ(Shown(picture), "coin");
    // The folder is dropped and the case lowered, so this finds the sprite crate_free.
    picture->SetSpriteName("Art/CRATE_FREE");
    EXPECT_EQ(Shown(picture), "crate_free");
    EXPECT_TRUE(picture->image()->KeepsAspect());

    picture->SetLoadSourceType(DynamicImage::LoadSourceType::RESOURCES_FOLDER);
    picture->SetSpriteName("Assets/Resources/common/art/gem.svg");
    EXPECT_EQ(Shown(picture), "gem");
    // Each source keeps its own name. Switching back shows crate_free again although the last name
    // set was that of the gem.
    picture->SetLoadSourceType(DynamicImage::LoadSourceType::ASSET_BUNDLE);
    EXPECT_EQ(Shown(picture), "crate_free");
}

TEST_F(ImageByName, APictureIsUnloadedWhenTheLastImageStopsShowingIt)
{
    const Ref<DynamicImage> first = Make("gems_bank");
    const Ref<DynamicImage> second = Make("gems_bank");
    const Ref<Sprite> bank = first->image()->ShownSprite();
    Frame(3);

    first->SetSpriteName("gems_pouch");
    // The second image still shows the sprite, so it has to stay loaded after the first one
    // changes. Deactivating the second removes the last user and unloads it at once.
    EXPECT_TRUE(bank);
    second->Owner()->SetActive(false);
    EXPECT_FALSE(bank);

    second->Owner()->SetActive(true);
    const Ref<Sprite> pouch = first->image()->ShownSprite();
    // Destroying an image must give up its picture just as deactivating it does. The second image
    // has meanwhile loaded its own again.
    first->Owner()->DestroyNow();
    EXPECT_FALSE(pouch);
    EXPECT_EQ(Shown(second), "gems_bank");
}

TEST(RawImageByName, ShowsItsTextureOnlyWhileItIsEnabled)
{
    Stage stage;
    // The texture is written as a real PNG file, so the test covers the way from the content
    // folder to the image.
    stage.WriteContent("resources/Photo.png", AsText(Pictures::EncodePng(*CreateAsset<Texture>(4, 4))));
    const auto picture = Instantiate(Templates::Parse(R"({"DynamicRawImage": {"LoadSourceType": "RESOURCES_FOLDER"}})"))
                             ->GetComponent<DynamicRawImage>();
    picture->SetTextureName("Assets/Resources/Photo.png");
    // The third round shows that the texture comes back by itself, without its name being set
    // again.
    for (const bool enabled : {true, false, true}) {
        picture->SetEnabled(enabled);
        const Ref<Texture> shown = picture->image()->GetTexture();
        EXPECT_EQ(shown ? shown->Name() : "", enabled ? "Photo" : "");
    }
}

TEST_F(ImageByName, APictureThatCodeHasTakenOutlivesTheImagesThatShowedIt)
{
    // A Ref alone keeps nothing loaded, as the test of the last image shows. What protects this
    // sprite is that code looked it up through Resources.
    const Ref<Sprite> kept = Resources::Find<Sprite>("gems_bank");
    Make("gems_bank")->Owner()->SetActive(false);
    EXPECT_TRUE(kept);
}

TEST_F(ImageByName, AMissingPictureIsTriedInEveryFrame)
{
    const Ref<DynamicImage> picture = Make("coin");
    picture->SetSpriteName("lost");
    EXPECT_EQ(Shown(picture), "");
    Frame(2);
    // One attempt is made at once and one in each of the two frames, and each logs its error,
    // which makes three.
    EXPECT_THAT(TakeErrors(), AllOf(SizeIs(3), Each("Cannot find asset: lost in asset bundles")));
}

TEST_F(ImageByName, ASlamEndsAtFullSizeHoweverItIsInterruptedAndLoopsOnlyWhileItIsSeen)
{
    const auto slam = Instantiate(Resources::Find<SceneObject>("Slam"))->GetComponent<DynamicImageSlamPresentation>();
    const Ref<Transform> reward = slam->image->GetTransform();
    const Ref<Transform> effects = slam->lightshaftEffect->Owner()->Parent()->GetTransform();
    slam->SetSprite("crate_golden");
    slam->StartTweenPresentation(false);
    // The name is qualified because Test has a Run of its own, which would make a plain call
    // ambiguous.
    Stage::Run(0.1);
    EXPECT_LT(reward->LocalScale().x, 0.9f);
    EXPECT_FALSE(effects->Owner()->IsActiveSelf());

    // Starts again 0.1 seconds into the first entrance. The image was caught below full size and
    // must still end at exactly 1.
    const engine::Sequence entrance = slam->StartTweenPresentation(true);
    Stage::Run(2.1);
    EXPECT_FALSE(entrance.Exists());
    EXPECT_FLOAT_EQ(reward->LocalScale().x, 1);
    EXPECT_FLOAT_EQ(effects->LocalScale().x, 1);
    EXPECT_EQ(slam->particleBurstEffect->Alpha(), 0);
    // The turn goes on through the restart: 0.1 and 2.1 seconds make 2.2 of the 10.5 that a full
    // turn takes, or about 75.4 degrees. Counted from the restart it would be 72, outside the
    // tolerance.
    EXPECT_NEAR(effects->LocalEulerAngles().z, 360 * 2.2 / 10.5, 3);

    slam->StartTweenPresentation(true);
    Stage::Run(0.1);
    // Deactivating in the middle of the entrance must stop the loops. On reactivation the image
    // stands at its final size and the loops resume, without another call to start.
    slam->Owner()->SetActive(false);
    Stage::Run(2.1);
    EXPECT_FALSE(Tweens::AnyPlaying(effects) || Tweens::AnyPlaying(slam->glowEffect));
    slam->Owner()->SetActive(true);
    EXPECT_FLOAT_EQ(reward->LocalScale().x, 1);
    EXPECT_EQ(slam->particleBurstEffect->Alpha(), 0);
    EXPECT_TRUE(Tweens::AnyPlaying(effects) && Tweens::AnyPlaying(slam->glowEffect));
}

} // namespace
