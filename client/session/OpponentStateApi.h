#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/session/I_GameStateApi.h"

// A bot, a matchmade player, or another team in its profile.
class GameServerManager::OpponentStateApi final : public I_GameStateApi {
public:
    // Without a document of its own it follows the manager's opponent.
    explicit OpponentStateApi(std::shared_ptr<GameServer::OpponentStateData> gs = {})
        : m_gamestate(std::move(gs))
    {}

    GameServer::Section<GameServer::OpponentStateData> GetGameStateData() const;

    GameServer::OpponentFunctions opponentFunctions() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentCardFunctions Cards() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentTrophyFunctions Trophies() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentUserFunctions User() const { return {GetGameStateData(), nullptr}; }
    GameServer::OpponentMatchFunctions Match() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentBatFunctions Bats() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentSocialFunctions Social() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentClubFunctions Clubs() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentSeasonPassFunctions SeasonPass() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentCosmeticsFunctions Cosmetics() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentEquipmentFunctions Equipment() const { return {GetGameStateData(), Tuning()}; }
    GameServer::OpponentEmotesFunctions Emotes() const { return {GetGameStateData(), Tuning()}; }

    FOR_EACH_SHARED_FACADE(INTERFACE_GETTER, OpponentStateApi)
    int WeeklyLeagueIndex() const override { return GetGameStateData()->OpponentWeeklyLeagueIndex; }

    std::string GetBoost(GameServer::BoostType type) const { return GetGameStateData()->GetBoost(type); }
    void TrackBoost(GameServer::BoostType type, int inning) const { GetGameStateData()->TrackBoost(type, inning); }
    int GetBoostUses(GameServer::BoostType type, int inning) const
    {
        return GetGameStateData()->GetBoostUses(type, inning);
    }

private:
    std::shared_ptr<GameServer::OpponentStateData> m_gamestate;
};

// The player's for side 0, and the opponent's for any other.
std::shared_ptr<GameServerManager::I_GameStateApi> StateOfSide(int playerIndex);
