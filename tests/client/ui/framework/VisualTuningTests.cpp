/*
 * Checks the tables that map game keys to names, sprites, materials and templates. The tests
 * change some tables in place and call OnLoaded to rebuild their index, which the lookups then
 * use. They pin down what happens with unknown keys, repeated keys and entries of the wrong kind,
 * because the tables differ: some lookups throw, while others answer with nothing.
 */
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "client/ui/framework/visuals/ThemeVisuals.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/render/Material.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

using namespace testing;
using engine::Ref;

// Stage is a base class, so the shipped content is ready before the body loads the tables from it.
struct VisualTuning : Test, Stage {
    VisualTuning()
        : Stage(Content::Shipped)
    {
        Tuning::Init();
    }
};

TEST_F(VisualTuning, AnUnknownKeyIsNamedWithItsTable)
{
    // The key "ANY" leads to the default country. Since that is missing now, the message has to
    // name atlantis and not the key that was asked for.
    Tuning::countryVisualTuning()->DefaultCountry = "atlantis";
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] { Tuning::countryVisualTuning()->GetCountryData("ANY"); },
         "Unable to find nation visual for key atlantis! Did you add it to CountryVisualTuning?"},
        {[] { Tuning::pennantVisualTuning()->GetPennantSpriteName("x"); },
         "Unable to find pennant for key x! Did you add it to PennantVisualTuning?"},
        {[] { Tuning::portraitFrameVisual()->GetPortraitFrameSpriteName("x"); },
         "Unable to find portrait frame for key x! Did you add it to PortraitFrameVisualTuning?"},
        {[] { Tuning::emoteVisual()->GetEmoteSpriteName("x"); }, "Unable to find emote for visual key x"},
        {[] { Tuning::uiVisual()->currency.GetCurrencyLocId("Shells"); }, "Key='Shells'"},
    };
    // Only the beginning is compared, so further details may follow in a message.
    for (const auto& [lookUp, message] : cases)
        EXPECT_THAT(lookUp, ThrowsMessage<LookupError>(StartsWith(message)));

    // These two lookups are the lenient ones: an unknown key gives an empty result and no
    // exception.
    EXPECT_FALSE(Tuning::emoteVisual()->TryGetEmoteSpriteName("x"));
    EXPECT_EQ(Tuning::crateVisual()->GetRewardVisuals("x"), nullptr);
}

TEST_F(VisualTuning, ARepeatedKeyReplacesALeagueButEndsTheLoadOfPennants)
{
    const Ref<LeagueVisualTuning> leagues = Tuning::leagueVisual();
    // For leagues the last entry with a key wins. Loading also replaces the old index, so a
    // shipped key such as league_gold is no longer found.
    leagues->rewardVisuals = {{.Id = "a", .spriteAsset = "first"}, {.Id = "a", .spriteAsset = "second"}};
    leagues->OnLoaded();
    EXPECT_EQ(leagues->GetData("a").spriteAsset, "second");
    EXPECT_THROW(leagues->GetData("league_gold"), LookupError);

    const Ref<PennantVisualTuning> pennants = Tuning::pennantVisualTuning();
    pennants->PennantSprites = {{"a", "first"}, {"a", "second"}, {"b", "third"}};
    // For pennants the second "a" ends the load with an exception. What was read before it stays
    // usable, but "b" comes after it and is never added.
    EXPECT_THROW(pennants->OnLoaded(), vtArgumentException<std::string>);
    EXPECT_EQ(pennants->GetPennantSpriteName("a"), "first");
    EXPECT_THROW(pennants->GetPennantSpriteName("b"), LookupError);
}

TEST_F(VisualTuning, RowsAreFoundByWhatScreensKnow)
{
    const Ref<CountryVisualTuning> countries = Tuning::countryVisualTuning();
    EXPECT_EQ(countries->GetCountryData("ANY").Id, "international");
    EXPECT_TRUE(countries->HasCountryInRegion("europe", "FR"));
    // Both arguments matter: a country of another region is refused, and so is a country code in
    // the place of the region.
    EXPECT_FALSE(countries->HasCountryInRegion("europe", "JP") || countries->HasCountryInRegion("FR", "FR"));

    EXPECT_EQ(Tuning::uiVisual()->rarity.GetRarityTitle(GameServer::EquipmentRarities::PRO), "Pro");
    EXPECT_EQ(Tuning::batVisual()->GetVisual("comet_bat").batMaterial()->Name(), "comet_bat");

    const Ref<AttributeVisualTuning> attributes = Tuning::attributeVisual();
    // Comparing addresses proves that the lookup returns the row of the table itself and not a
    // copy. With true as the second argument even "Batting" leads to the ability row.
    EXPECT_EQ(&attributes->GetAttributeVisual("PITCH_SLIDER", false), &attributes->pitching);
    EXPECT_EQ(&attributes->GetAttributeVisual("Batting", true), &attributes->ability);
}

TEST_F(VisualTuning, AThemeAnswersOnlyWithTheKindOfThingAskedFor)
{
    using enum InterfaceThemeVisualTuning::ThemeType;
    const auto theme = CreateAsset<InterfaceThemeVisualTuning>();
    theme->ThemedElements = {
        {"icon", Sprite, "coin"}, {"crate", LocalizedSprite, "Art/CRATE_FREE"}, {"tag", Template, "Badge"}};
    theme->OnLoaded();

    EXPECT_EQ(theme->GetSpriteForCategory("icon"), "coin");
    EXPECT_EQ(theme->GetSpriteForCategory("crate"), "crate_free");
    EXPECT_EQ(theme->GetTemplateForCategory("tag")->Name(), "Badge");
    // The sum is empty only if both parts are. A key of another kind is therefore treated like an
    // unknown one, and for templates both give null.
    EXPECT_EQ(theme->GetSpriteForCategory("tag") + theme->GetSpriteForCategory("lost"), "");
    EXPECT_FALSE(theme->GetTemplateForCategory("icon") || theme->GetTemplateForCategory("lost"));
}

} // namespace
