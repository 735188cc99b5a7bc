/*
 * Checks when Registry binds its modules to the kit and when calls through them work. The
 * Initialized flag and the bindings are separate state: clearing the flag leaves the modules
 * callable, and a restart of the stage unbinds them.
 */
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/Registry.h"
#include "tests/support/KitStage.h"

namespace GameServer {
namespace {

int64_t Coins()
{
    return Registry::currencies_manager.Call("get_balance", "Regular").GetLong();
}

TEST(Registry, BindsEveryModuleOfTheKit)
{
    KitStage stage;
    EXPECT_THROW(Coins(), InvalidCommandException);

    // The kit reports a name that it does not know, which fails the test.
    Registry::Initialize();
    EXPECT_TRUE(Registry::Initialized);
    EXPECT_GT(Coins(), 0);
    EXPECT_EQ(Coins(), Registry::currencies_core.Call("get_dict").GetJSONNode()["Regular"].GetLong());

    Registry::SetToNotInitialized();
    EXPECT_FALSE(Registry::Initialized);
    EXPECT_GT(Coins(), 0);

    stage.Restart();
    EXPECT_THROW(Coins(), InvalidCommandException);
}

TEST(Registry, OnlyTheKitsCallbackBindsABoundRegistryAgain)
{
    KitStage stage;
    Registry::Initialize();
    // An emptied module shows whether binding ran again: Initialize skips a registry already
    // flagged as bound, AttemptToInitialize does not.
    Registry::currencies_manager = {};
    Registry::Initialize();
    EXPECT_THROW(Coins(), InvalidCommandException);
    Registry::AttemptToInitialize();
    EXPECT_GT(Coins(), 0);
}

TEST(Registry, AFailedBindingIsLoggedAndLeavesItUnbound)
{
    Stage stageWithoutKit;
    // Set beforehand, so that the test proves the failed attempt clears the flag.
    Registry::Initialized = true;
    Registry::AttemptToInitialize();
    EXPECT_FALSE(Registry::Initialized);
    EXPECT_THAT(stageWithoutKit.TakeErrors(), testing::ElementsAre("Registry Initialization Failed!"));
}

} // namespace
} // namespace GameServer
