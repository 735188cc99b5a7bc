/*
 * Copies objects, components and assets and checks what the copy shares with its model. Models
 * come mostly from Templates::Parse, and Probe notes its hooks in a journal, which shows the order
 * in which a copy comes to life. References within the copied tree move to the copy, while
 * references out of it stay. Destruction is deferred to the end of a frame, so a model can be
 * copied after Destroy has been called on it.
 */
#include "engine/assets/Templates.h"
#include "engine/core/RectTransform.h"
#include "tests/engine/assets/Samples.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

TEST(Instantiate, CopiesTheTreeWithInnerReferencesIntoTheCopyAndOuterOnesAsTheyAre)
{
    Stage stage;
    const Ref<Probe> outsider = stage.Add<Probe>();
    const Ref<Probe> model =
        Templates::Parse(R"({"id": "root", "name": "Door", "tag": "Ball", "layer": 3, "scale": [2, 2, 2],
        "Probe": {"object": "#hidden", "list": ["#hidden", "#root"],
                        "onTap": [{"on": "#hidden", "op": "Add", "arg": 2}]},
        "children": [{"id": "hidden", "name": "Hidden", "active": false,
                      "Probe": {"enabled": false, "number": 1}}]})")
            ->GetComponent<Probe>();
    // Set after parsing, so the copy has to come from the live object and not from its JSON.
    model->number = 42;
    model->peer = outsider;

    const Ref<Probe> copy = Instantiate(model, outsider->Owner());
    // The binding was copied along with the rest, so it adds 2 to the copy's hidden probe, 1 + 2 =
    // 3, and leaves the model's at 1.
    copy->onTap();

    const Ref<SceneObject> hidden = copy->Owner()->Child(0);
    EXPECT_EQ(copy->Owner()->Path(), "Object/Door");
    EXPECT_EQ(copy->Owner()->tag, "Ball");
    EXPECT_EQ(copy->Owner()->layer, 3);
    EXPECT_EQ(copy->GetTransform()->LocalScale(), (Vector3{2, 2, 2}));
    EXPECT_EQ(copy->number, 42);
    EXPECT_EQ(copy->peer, outsider);
    EXPECT_EQ(copy->object, hidden);
    EXPECT_THAT(copy->list, ElementsAre(hidden->GetComponent<Probe>(), copy));
    EXPECT_FALSE(hidden->IsActiveSelf());
    EXPECT_FALSE(copy->list[0]->IsEnabled());
    EXPECT_EQ(copy->list[0]->number, 3);
    EXPECT_EQ(model->list[0]->number, 1);
}

TEST(Instantiate, RunsAllAfterLoadHooksThenAllWakesThenAllEnablesAndNeverWakesTheTemplate)
{
    Stage stage;
    const Ref<SceneObject> model =
        Templates::Parse(R"({"name": "A", "Probe": {}, "children": [{"name": "B", "Probe": {}}]})");
    stage.Frame();
    // A template runs its after-load hooks when it is parsed, but even a whole frame does not wake
    // it.
    EXPECT_THAT(TakeJournal(), ElementsAre("loaded A", "loaded B"));

    Instantiate(model);
    EXPECT_THAT(TakeJournal(), ElementsAre("loaded A", "loaded B", "wake A", "wake B", "enable A", "enable B"));
}

TEST(Instantiate, StandsAtItsWorldPositionWhenItWakes)
{
    Stage stage;
    const Ref<SceneObject> parent =
        Instantiate(Templates::Parse(R"({"offset": [5, 0], "scale": [2, 2, 2], "at": "Center"})"));
    // One object has a plain transform and one a rectangle with anchors; both have to reach the
    // same world position.
    for (const char* text :
         {R"({"Probe": {}})", R"({"at": "TopRight", "offset": [50, 50], "pivot": [0.5, 0.5], "Probe": {}})"}) {
        const Quaternion turn = Quaternion::FromEuler({0, 90, 0});
        const Ref<Probe> copy = Instantiate(Templates::Parse(text)->GetComponent<Probe>(), {1, 2, 4}, turn, parent);

        // Probe records the position in OnWake. The parent is moved and scaled by 2, so a position
        // taken as local, or set after waking, would differ.
        EXPECT_EQ(copy->positionAtWake, (Vector3{1, 2, 4})) << text;
        EXPECT_NEAR(Angle(copy->GetTransform()->Rotation(), turn), 0, 0.1);
    }
}

TEST(Instantiate, LeavesOutWhatIsBeingDestroyedButCopiesAModelThatIsItself)
{
    Stage stage;
    const Ref<SceneObject> model =
        Instantiate(Templates::Parse(R"({"Panel": {}, "Probe": {}, "children": [{"name": "Old"}, {"name": "New"}]})"));
    model->Child(0)->Destroy();
    model->GetComponent<Panel>()->Destroy();
    // The panel still exists until the frame ends, yet the copy must leave it out.
    EXPECT_FALSE(Instantiate(model)->GetComponent<Panel>());

    model->Destroy();
    // The model is doomed too, but as the thing asked for it is copied, and its mark must not pass
    // to the copy.
    const Ref<SceneObject> copy = Instantiate(model);
    stage.Frame();

    EXPECT_TRUE(copy->GetComponent<Probe>());
    // "New" alone is left, since "Old" was being destroyed when the copy was made.
    EXPECT_EQ(copy->ChildCount(), 1);
}

TEST(Instantiate, RefusesAnEmptyModelAndAnUnregisteredClass)
{
    struct Unregistered : Component {};
    Stage stage;
    const Ref<Unregistered> model = stage.Add<Unregistered>();

    EXPECT_THROW(Instantiate(Ref<SceneObject>()), MissingReferenceError);
    EXPECT_THROW(Instantiate(model), LookupError);
    // The one root is the model's own object, so the refused copy has left nothing behind.
    EXPECT_EQ(Scenes::Roots().size(), 1u);
}

TEST(Instantiate, CopiesAnAssetAndRebuildsItsIndex)
{
    Stage stage;
    const Ref<Prices> model = CreateAsset<Prices>();
    // The rows are set directly, so the model's own index lacks "bat"; the copy can have it only
    // from its own OnLoaded.
    model->rows = {{"bat", 5}};

    const Ref<Prices> copy = Instantiate(model);
    EXPECT_NE(copy, model);
    EXPECT_EQ(copy->byKey.At("bat"), 5);
}

} // namespace
} // namespace engine
