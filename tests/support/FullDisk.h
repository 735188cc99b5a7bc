#pragma once

#include "client/backend_kit/Plugin.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/GameStage.h"

// Until its end no command of the player can be saved.
class FullDisk {
public:
    FullDisk() { std::filesystem::create_directory(m_obstacle); }
    FullDisk(const FullDisk&) = delete;
    ~FullDisk() { std::filesystem::remove(m_obstacle); }

private:
    // It stands where a save is written before it takes the place of the last one.
    const engine::Files::Path m_obstacle =
        engine::Folders::EngineFile("saves/teams") / (QSDK::Plugin::GetTeamId() + ".json.new");
};

// What is done here cannot be saved. The game says so, and starts again once there is room.
inline void OnAFullDisk(GameStage& game, const std::function<void()>& act)
{
    {
        const FullDisk disk;
        act();
        // And not "Connection Lost", though the results wait for an answer in vain.
        game.See("The game ran into a problem");
        game.Tap("OK");
        game.See("nothing was deleted");
        game.TakeErrors();
    }
    game.Tap("OK");
    game.AwaitBoot();
}
