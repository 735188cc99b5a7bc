#pragma once

#include "client/Prelude.h"
#include "client/services/Analytics.h"

// A milestone for attribution. The code that the service issued for it is a setting: BuildConfig::AdjustEventCode.
struct Analytics::AdjustEventAlias {
    Text eventName;
};

struct Analytics::AdjustEvents {
    static constexpr AdjustEventAlias WatchAdTimes3{"RVX3"};
    static constexpr AdjustEventAlias WatchAdTimes5{"RVX5"};
    static constexpr AdjustEventAlias WatchAdTimes10{"RVX10"};
    static constexpr AdjustEventAlias CompleteDailyRewardCollection{"C_DailyReward"};
    static constexpr AdjustEventAlias CompleteFtue{"C_NPguide"};
    static constexpr AdjustEventAlias FinishGames1{"C_1Game"};
    static constexpr AdjustEventAlias FinishGames2{"C_2Game"};
    static constexpr AdjustEventAlias FinishGames3{"C_3Game"};
    static constexpr AdjustEventAlias FinishGames5{"C_5Game"};
    static constexpr AdjustEventAlias FinishEvery10Games{"C_10Games"};
    static constexpr AdjustEventAlias JoinClub{"C_JClub"};
    static constexpr AdjustEventAlias PurchaseCardPacksInStore{"P_CPXT"};
    static constexpr AdjustEventAlias Purchase{"purchase"};
    static constexpr AdjustEventAlias OpenStorePage{"Open_SP"};
    static constexpr AdjustEventAlias LoggedInWithFacebook{"Finish_FB logins"};
};
