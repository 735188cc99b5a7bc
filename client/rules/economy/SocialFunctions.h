#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/tuning/SocialTuningData.h"

namespace GameServer {

struct FriendList;
enum class PendingRewardType;

// Either side's account in the social network.
class ISocialFunctions {
public:
    virtual ~ISocialFunctions() = default;

    // Empty while none is linked.
    virtual std::string GetFacebookId() const = 0;
};

// Friends, and the invitations and gifts that they send each other: app requests.
class SocialFunctions final : public TuningFacade<SocialFunctions>, public ISocialFunctions {
public:
    using TuningFacade::TuningFacade;

    std::string GetFacebookId() const override;
    bool HasReceivedFacebookConnectReward() const;
    bool HasReceivedSocialFollowReward() const;
    bool CanViewCommunityPage() const;
    const std::string& GetFacebookMainPageURL() const { return m_tuning->social->FacebookMainPageURL; }
    const SocialTuningData::SocialEventMiniDisplayData* GetSocialEventMiniDisplayData() const;
    // Null for a type that pays nothing.
    const SocialTuningData::SocialRewardData* GetSocialRewardData(SocialTuningData::RewardType) const;

    // A request arrives as a message, which a command turns into a reward to claim.
    bool HasAppRequestMessages() const;
    bool HasAppRequestRewards() const;
    int GetAppRequestRewardCount() const;
    std::vector<std::string> GetAppRequestRewardIds() const;
    std::optional<CurrencyDict> GetReward(std::string_view rewardKey) const;
    // FriendInvite or FriendGift.
    PendingRewardType GetRewardType(std::string_view rewardKey) const;
    // The key of a reward that waits, or empty.
    std::string GetGiftFromFriend(std::string_view senderTeamId, std::string_view senderFBId,
                                  PendingRewardType rewardType) const;

    static std::string GenerateAppRequestKey(std::string_view requestId, std::string_view targetId);
    bool CanSendInvite(std::string_view targetId) const;
    bool CanSendGift(std::string_view targetId, DateTime utcNow) const;
    TimeSpan GetTimeUntilNextGiftCanBeSent(std::string_view targetId, DateTime utcNow) const;
    TimeSpan GetAppRequestResetTimeSpan() const;
    DateTime GetAppRequestResetStartDate() const { return m_tuning->social->AppRequestResetStartDate; }
    // Whether all players' periods begin at that date, and not each with a request.
    bool IsAppRequestResetTimeGlobal() const { return GetAppRequestResetStartDate() != DateTime(); }

    // One list serves the whole program. Each of its groups has the team with the most trophies first.
    static void SetFriendList(const Json& friendListObject);
    // Null until one is set.
    static std::shared_ptr<const FriendList> GetFriendList();
    static bool ShouldUpdateFriendList(double refreshTimeInSeconds, DateTime utcNow);
    double GetFriendsListRefreshTimeInSeconds() const { return m_tuning->social->FriendsListRefreshTimeInSeconds; }
    static void Reload();
};

} // namespace GameServer
