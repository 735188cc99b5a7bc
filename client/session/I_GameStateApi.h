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
#define FOR_EACH_SHARED_FACADE(X, View) \
    X(View, Cards, ICardFunctions) \
    X(View, Trophies, ITrophyFunctions) \
    X(View, User, IUserFunctions) \
    X(View, Match, IMatchFunctions) \
    X(View, Bats, IBatFunctions) \
    X(View, Social, ISocialFunctions) \
    X(View, Clubs, IClubFunctions) \
    X(View, SeasonPass, ISeasonPassFunctions) \
    X(View, Cosmetics, ICosmeticsFunctions) \
    X(View, Equipment, IEquipmentFunctions)
// clang-format on

#define PURE_INTERFACE_GETTER(View, Getter, Interface)                                                                 \
    virtual std::unique_ptr<GameServer::Interface> I_##Getter() const = 0;
#define INTERFACE_GETTER(View, Getter, Interface) std::unique_ptr<GameServer::Interface> I_##Getter() const override;
#define DEFINE_INTERFACE_GETTER(View, Getter, Interface)                                                               \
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

    FOR_EACH_SHARED_FACADE(PURE_INTERFACE_GETTER, I_GameStateApi)
    virtual int WeeklyLeagueIndex() const = 0;
};

#undef PURE_INTERFACE_GETTER
