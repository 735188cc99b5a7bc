/*
 * Holds quests and the bars of quest points with their chests, and decides when a quest can be
 * claimed. CountsDown gives the direction, and IsReady compares the count with the target
 * accordingly.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/economy/LoginRewardData.h"

namespace GameServer {

struct QuestData {
    std::string Id;
    std::string Name;
    std::string Description;
    std::string ScreenEvent;
    std::string Key;
    int Count = 0;
    int TargetCount = 0;
    std::optional<int> StartValue;
    bool Claimed = false;
    LoginRewardData::LoginRewards Rewards;
    std::optional<int> RequiredLevel;

    // A start of 10 with a target of 3 counts down, so the quest is ready at 3 or below. Without a
    // start value 0 is used: a target of 5 counts up and is ready from 5.
    bool CountsDown() const { return StartValue.value_or(0) > TargetCount; }
    bool IsReady() const { return !Claimed && (CountsDown() ? Count <= TargetCount : Count >= TargetCount); }
};
BOOST_DESCRIBE_STRUCT(QuestData, (),
                      (Id, Name, Description, ScreenEvent, Key, Count, TargetCount, StartValue, Claimed, Rewards,
                       RequiredLevel))

// A chest on the bar of quest points.
struct ProgressRewardData {
    bool Claimed = false;
    int Points = 0;
    LoginRewardData::LoginRewards Rewards;
};
BOOST_DESCRIBE_STRUCT(ProgressRewardData, (), (Claimed, Points, Rewards))

// The daily or the weekly bar.
struct ProgressData {
    int Current = 0;
    int Target = 0;
    std::vector<ProgressRewardData> Rewards;
};
BOOST_DESCRIBE_STRUCT(ProgressData, (), (Current, Target, Rewards))

} // namespace GameServer
