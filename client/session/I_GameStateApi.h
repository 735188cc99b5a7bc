#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"

namespace GameServer {
class IBatFunctions;
class ICardFunctions;
class IClubFunctions;
class ICosmeticsFunctions;
class IEmotesFunctions;
class IEquipmentFunctions;
class IMatchFunctions;
class ISeasonPassFunctions;
class ISocialFunctions;
class ITrophyFunctions;
class IUserFunctions;
} // namespace GameServer

// Either side, for the widgets that show the player and an opponent alike. Include the header of the facade you ask.
class GameServerManager::I_GameStateApi {
public:
    virtual ~I_GameStateApi() = default;

    virtual std::unique_ptr<GameServer::ICardFunctions> I_Cards() const = 0;
    virtual std::unique_ptr<GameServer::ITrophyFunctions> I_Trophies() const = 0;
    virtual std::unique_ptr<GameServer::IUserFunctions> I_User() const = 0;
    virtual std::unique_ptr<GameServer::IMatchFunctions> I_Match() const = 0;
    virtual std::unique_ptr<GameServer::IBatFunctions> I_Bats() const = 0;
    virtual std::unique_ptr<GameServer::ISocialFunctions> I_Social() const = 0;
    virtual std::unique_ptr<GameServer::IClubFunctions> I_Clubs() const = 0;
    virtual std::unique_ptr<GameServer::ISeasonPassFunctions> I_SeasonPass() const = 0;
    virtual std::unique_ptr<GameServer::ICosmeticsFunctions> I_Cosmetics() const = 0;
    virtual std::unique_ptr<GameServer::IEquipmentFunctions> I_Equipment() const = 0;
    virtual int WeeklyLeagueIndex() const = 0;
};

// In the source file of a view: I_Cards hands out what its Cards makes.
#define DEFINE_INTERFACE_GETTER(View, Getter, Interface)                                                               \
    std::unique_ptr<GameServer::Interface> View::I_##Getter() const                                                    \
    {                                                                                                                  \
        return std::make_unique<decltype(Getter())>(Getter());                                                         \
    }
