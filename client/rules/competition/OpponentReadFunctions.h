#pragma once

#include "client/Prelude.h"
#include "client/rules/competition/IMatchFunctions.h"
#include "client/rules/competition/OpponentFacade.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/SocialFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"

// An opponent's document behind the interfaces of the player's facades, so that one widget can show either side.
namespace GameServer {

class OpponentBatFunctions final : public OpponentFacade<OpponentBatFunctions>, public IBatFunctions {
public:
    using OpponentFacade::OpponentFacade;

    std::string TryConsumeBatAndEquip(std::string_view equippedBat) const override;
    std::string GetActiveBat() const override;
};

class OpponentCardFunctions final : public OpponentFacade<OpponentCardFunctions>, public ICardFunctions {
public:
    using OpponentFacade::OpponentFacade;

    int GetTeamLevel() const override;
    std::vector<std::string> ActiveDeckCards() const override;
    std::vector<std::string> GetSavedBattingOrder() const;
    std::vector<std::string> BattingOrder() const override;
    std::string GetActiveCardByPosition(CardFieldPosition position) const override;
    // 1 for a card that the opponent does not own.
    int GetCardLevel(std::string_view cardId) const override;
    int GetFielderCountFromTeamLevel() const override;
};

class OpponentClubFunctions final : public OpponentFacade<OpponentClubFunctions>, public IClubFunctions {
public:
    using OpponentFacade::OpponentFacade;
};

class OpponentCosmeticsFunctions final : public OpponentFacade<OpponentCosmeticsFunctions>, public ICosmeticsFunctions {
public:
    using OpponentFacade::OpponentFacade;

    // Raises an ArgumentError for the emotes, of which several are active.
    std::string GetActive(CosmeticType type) const override;
};

class OpponentEmotesFunctions final : public OpponentFacade<OpponentEmotesFunctions>, public IEmotesFunctions {
public:
    using OpponentFacade::OpponentFacade;

    std::vector<std::string> GetActiveEmotes() const override;
};

class OpponentEquipmentFunctions final : public OpponentFacade<OpponentEquipmentFunctions>, public IEquipmentFunctions {
public:
    using OpponentFacade::OpponentFacade;

    std::string GetEquipmentByType(EquipmentType type) const override;
    int GetEquipmentLevelByType(EquipmentType type) const override;
};

class OpponentMatchFunctions final : public OpponentFacade<OpponentMatchFunctions>, public IMatchFunctions {
public:
    using OpponentFacade::OpponentFacade;

    // An opponent that has told nothing of a world has no trophies there.
    std::pair<int64_t, int64_t> GetTrophyWorldProgress(int worldIndex) const override;
    // Practice does not count.
    bool HasMatchInProgress() const override;
    MatchRecord GetMatchRecord() const override;

private:
    AllTimeRecords Records() const override;
    CareerStats BatterCareer() const override;
    CareerStats PitcherCareer() const override;
};

class OpponentSeasonPassFunctions final : public OpponentFacade<OpponentSeasonPassFunctions>,
                                          public ISeasonPassFunctions {
public:
    using OpponentFacade::OpponentFacade;

    bool HasPurchasedSeasonPass() const override;
};

class OpponentSocialFunctions final : public OpponentFacade<OpponentSocialFunctions>, public ISocialFunctions {
public:
    using OpponentFacade::OpponentFacade;

    std::string GetFacebookId() const override;
};

class OpponentTrophyFunctions final : public OpponentFacade<OpponentTrophyFunctions>, public ITrophyFunctions {
public:
    using OpponentFacade::OpponentFacade;

    int64_t GetTrophyCount() const override;
    std::vector<int64_t> GetTrophyProgressByWorld() const override;
};

class OpponentUserFunctions final : public OpponentFacade<OpponentUserFunctions>, public IUserFunctions {
public:
    using OpponentFacade::OpponentFacade;

    std::string GetName() const override;
    std::pair<ProfileType, std::string> GetProfilePicture() const override;
    std::string GetProfilePortrait() const override;
    std::string GetAnalyticsId() const override;
    bool HasChangedName() const override;
};

} // namespace GameServer
