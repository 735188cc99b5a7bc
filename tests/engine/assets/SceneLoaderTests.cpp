/*
 * Switches between small scenes and checks when the old one ends, when the new one wakes and what
 * a failed load leaves behind. The fixture writes the scene files, loads "Field" and empties the
 * journal, so a test sees only the hooks that it causes itself. Load does all its work inside the
 * call, whereas LoadAsync returns a SceneChange that moves on with the frames and can be held
 * back, overtaken or awaited.
 */
#include "engine/assets/SceneLoader.h"
#include "engine/assets/Templates.h"
#include "tests/engine/assets/Samples.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

class SceneLoaderTest : public Test {
protected:
    SceneLoaderTest()
    {
        // Gives scenes their numbers: 0 is "Hub" and 1 is "Field", which is found by its bare name
        // although it lies in a folder.
        stage.WriteContent("scenes/order.json", R"(["Hub", "Field"])");
        stage.WriteContent("scenes/Hub.scene", R"({"objects": [
            {"name": "Menu", "Probe": {"peer": "#music"}},
            {"id": "music", "name": "Music", "Probe": {}}]})");
        stage.WriteContent("scenes/Levels/Field.scene", R"({"objects": [{"name": "Match", "Probe": {}}]})");
        stage.WriteContent("scenes/Broken.scene", "{");
        stage.WriteContent("Outside.scene", R"({"objects": []})");
        SceneLoader::Load("Levels/Field");
        // Drops the notes that loading "Field" has just made.
        TakeJournal();
    }

    Stage stage;
};

TEST_F(SceneLoaderTest, EndsTheOldSceneBeforeTheNewOneWakesAllInsideTheCall)
{
    SceneLoader::Load(0);

    EXPECT_THAT(TakeJournal(), ElementsAre("disable Match", "destroy Match", "loaded Menu", "loaded Music", "wake Menu",
                                           "wake Music", "enable Menu", "enable Music"));
    EXPECT_EQ(Scenes::Active()->Name(), "Hub");
    EXPECT_EQ(Scenes::FindComponent<Probe>()->peer->Name(), "Music");
}

TEST_F(SceneLoaderTest, SwitchesAHeldLoadOnlyInTheFrameAfterItsRelease)
{
    SceneChange load = SceneLoader::LoadAsync("Hub");
    load.HoldBack();
    EXPECT_EQ(load.Progress(), 0);

    stage.Run(1);
    load.Release();
    // 0.9 stands for a load that is ready but not yet switched. A whole second has passed, so only
    // the hold kept it waiting, and the release alone does not switch either.
    EXPECT_EQ(load.Progress(), 0.9f);
    EXPECT_TRUE(load.KeepWaiting());
    EXPECT_THAT(TakeJournal(), IsEmpty());

    stage.Frame();
    EXPECT_FALSE(load.KeepWaiting());
    EXPECT_EQ(load.Progress(), 1);
    EXPECT_TRUE(SceneLoader::IsLoaded("Hub"));
    EXPECT_FALSE(SceneLoader::IsLoaded("Field"));
}

TEST_F(SceneLoaderTest, CallsOffALoadThatAnotherOvertakes)
{
    const SceneChange overtaken = SceneLoader::LoadAsync("Hub");
    stage.Frame();
    // Overtakes the pending load before its switch; the frames after it give that load the chance
    // to come through wrongly.
    SceneLoader::Load("Field");
    stage.Frame(3);

    EXPECT_TRUE(overtaken.Failed());
    EXPECT_EQ(Scenes::Active()->Name(), "Field");
}

// Notes after each wait whether "Hub" is there. It writes through a pointer, so the vector has to
// outlive the routine.
Routine Visit(std::vector<bool>* loaded)
{
    co_await SceneLoader::LoadAsync("Hub", SceneMode::Beside);
    loaded->push_back(SceneLoader::IsLoaded("Hub"));
    co_await SceneLoader::UnloadAsync("Hub");
    loaded->push_back(SceneLoader::IsLoaded("Hub"));
}

TEST_F(SceneLoaderTest, LoadsAndUnloadsBesideTheActiveSceneWhileARoutineWaits)
{
    std::vector<bool> loaded;
    Scenes::FindComponent<Probe>()->StartRoutine(Visit(&loaded));
    stage.Frame(3);

    EXPECT_THAT(loaded, ElementsAre(true, false));
    EXPECT_EQ(Scenes::Active()->Name(), "Field");
    // The scene beside comes and goes without disabling anything in the active one.
    EXPECT_THAT(TakeJournal(), AllOf(Contains("destroy Menu"), Not(Contains("disable Match"))));
}

TEST_F(SceneLoaderTest, KeepsTheOldSceneWhenTheNewOneIsMissingOrBroken)
{
    // In turn: a scene outside the scenes folder, a file that is no scene, and a number just past
    // the two in the list.
    EXPECT_THROW(SceneLoader::Load("../Outside"), LookupError);
    EXPECT_THROW(SceneLoader::LoadAsync("order"), LookupError);
    EXPECT_THROW(SceneLoader::Load(2), LookupError);
    // The file is found but cannot be read, hence another type of error. The empty journal below
    // shows that it is read before the old scene is touched.
    EXPECT_THROW(SceneLoader::Load("Broken"), FormatError);

    // A missing scene throws at once, but a broken one fails later, through the request and the
    // log.
    const SceneChange load = SceneLoader::LoadAsync("Broken");
    stage.Frame(2);
    EXPECT_TRUE(load.Failed());
    EXPECT_FALSE(load.KeepWaiting());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("scenes/Broken.scene")));
    EXPECT_THAT(TakeJournal(), IsEmpty());
}

TEST_F(SceneLoaderTest, LoadsASceneThatWasWritten)
{
    stage.WriteContent("scenes/Saved.scene", Templates::Write(*SceneLoader::Load("Hub")));
    SceneLoader::Load("Saved");

    // "Music" is the second root, and the written reference has to lead to it again.
    EXPECT_EQ(Scenes::FindComponent<Probe>()->peer->Owner(), Scenes::Active()->Roots().at(1));
}

} // namespace
} // namespace engine
