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

// The facades that both sides have: the getter of a view, and the interface behind which I_<getter> hands it out.
// clang-format off
#define FOR_EACH_SHARED_FACADE(X) \
    X(Cards, ICardFunctions) \
    X(Trophies, ITrophyFunctions) \
    X(User, IUserFunctions) \
    X(Match, IMatchFunctions) \
    X(Bats, IBatFunctions) \
    X(Social, ISocialFunctions) \
    X(Clubs, IClubFunctions) \
    X(SeasonPass, ISeasonPassFunctions) \
    X(Cosmetics, ICosmeticsFunctions) \
    X(Equipment, IEquipmentFunctions)
// clang-format on

#define PURE_INTERFACE_GETTER(Getter, Interface) virtual std::unique_ptr<GameServer::Interface> I_##Getter() const = 0;
#define INTERFACE_GETTER(Getter, Interface) std::unique_ptr<GameServer::Interface> I_##Getter() const override;
// In the source file of a view, which calls its class View.
#define DEFINE_INTERFACE_GETTER(Getter, Interface)                                                                     \
    std::unique_ptr<GameServer::Interface> View::I_##Getter() const                                                    \
    {                                                                                                                  \
        return std::make_unique<decltype(Getter())>(Getter());                                                         \
    }

// Either side, for the widgets that show the player and an opponent alike. Include the header of the facade you ask.
//
//     side->I_Cards()->ActiveDeckCards();
class GameServerManager::I_GameStateApi {
public:
    virtual ~I_GameStateApi() = default;

    FOR_EACH_SHARED_FACADE(PURE_INTERFACE_GETTER)
    virtual int WeeklyLeagueIndex() const = 0;
};

#undef PURE_INTERFACE_GETTER
