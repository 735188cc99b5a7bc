#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/rules/economy/DailyRewardsFunctions.h"

BOOST_DEFINE_ENUM_CLASS(DailyRewardManagerType, Trainer, Coach, Manager)

inline DailyRewardManagerType ManagerTypeOf(const GameServer::DailyRewardsFunctions::OfferData&)
{
    return NotYetBuilt("ManagerTypeOf"), DailyRewardManagerType::Trainer;
}

class DailyRewardsOfferScreen {
public:
    static void Open() { NotYetBuilt("DailyRewardsOfferScreen.Open"); }
    static void Show(DailyRewardManagerType) { NotYetBuilt("DailyRewardsOfferScreen.Show"); }
};
