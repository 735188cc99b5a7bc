#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/Section.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct SocialTuningData {
    enum class RewardType { Connect, Invite, Gift, FirstTimeFollow };
    BOOST_DESCRIBE_NESTED_ENUM(RewardType, Connect, Invite, Gift, FirstTimeFollow)

    struct SocialRewardData {
        CurrencyDict Currency;
    };

    struct SocialEventMiniDisplayData {
        bool Enabled = false;
        std::string Sprite;
        std::string TitleKey;
        std::string MessageKey;
        std::string FooterKey;
        std::string LinkURL;
    };

    double MinTimeBetweenGiftsInDays = 0;
    double FriendsListRefreshTimeInSeconds = 0;
    DateTime AppRequestResetStartDate;
    vtDictionary<std::string, SocialRewardData> Rewards;
    std::string FacebookMainPageURL;
    Section<SocialEventMiniDisplayData> SocialEventMiniDisplay;
};

BOOST_DESCRIBE_STRUCT(SocialTuningData::SocialRewardData, (), (Currency))
BOOST_DESCRIBE_STRUCT(SocialTuningData::SocialEventMiniDisplayData, (),
                      (Enabled, Sprite, TitleKey, MessageKey, FooterKey, LinkURL))
BOOST_DESCRIBE_STRUCT(SocialTuningData, (),
                      (MinTimeBetweenGiftsInDays, FriendsListRefreshTimeInSeconds, AppRequestResetStartDate, Rewards,
                       FacebookMainPageURL, SocialEventMiniDisplay))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::SocialTuningData>();
