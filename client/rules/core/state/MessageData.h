/*
 * Gives inbox and club messages their typed content. Four kinds nest alike: a parameters struct
 * goes into TitledPayload, and that into MessageOf. Donation and chat messages define a payload of
 * their own and wrap it in MessageOf directly. Chat goes one step further and derives from the
 * wrapped type, to add fields beside the payload.
 */
#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/Param.h"
#include "client/rules/competition/LeaderboardMessageRanking.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/rules/economy/PendingReward.h"

namespace GameServer {

// Amounts by the kind of reward, then by its key.
using MessageRewards = vtDictionary<std::string, vtDictionary<std::string, int64_t>>;

struct InboxRewardMessageParameters {
    MessageRewards Rewards;
};
// Boost.Describe finds this list through argument-dependent lookup, so it has to stay in the
// namespace of the struct.
BOOST_DESCRIBE_STRUCT(InboxRewardMessageParameters, (), (Rewards))

using InboxRewardMessagePayload = TitledPayload<InboxRewardMessageParameters>;
using InboxRewardMessageData = MessageOf<InboxRewardMessagePayload>;

struct InboxGlobalMessageParameters {
    // One link for each platform; an empty string is the default.
    std::string URL_IOS;
    std::string URL_ANDROID;
    std::string ConfirmButton;
    std::string CancelButton;
    // These three flags start as false, so a message has to ask for each behaviour.
    bool ShowInHub = false;
    bool ReadOnConfirm = false;
    bool HideOnRead = false;
    MessageRewards Rewards;
};
BOOST_DESCRIBE_STRUCT(InboxGlobalMessageParameters, (),
                      (URL_IOS, URL_ANDROID, ConfirmButton, CancelButton, ShowInHub, ReadOnConfirm, HideOnRead,
                       Rewards))

using InboxGlobalMessagePayload = TitledPayload<InboxGlobalMessageParameters>;
using InboxGlobalMessageData = MessageOf<InboxGlobalMessagePayload>;

struct LeaderboardMessageParameters {
    // One flat level of text values, unlike MessageRewards, which has two levels and ends in
    // 64-bit amounts. The two cannot be exchanged.
    vtDictionary<std::string, std::string> Rewards;
    LeaderboardMessageRanking FinalPlacing;
    std::string EventId;
};
BOOST_DESCRIBE_STRUCT(LeaderboardMessageParameters, (), (Rewards, FinalPlacing, EventId))

using LeaderboardMessagePayload = TitledPayload<LeaderboardMessageParameters>;
using LeaderboardMessageData = MessageOf<LeaderboardMessagePayload>;

// The result of a game mode, or of the metagame race.
struct GameModeLeaderboardMessageParameters {
    float Percentile = 0;
    // A result without rewards stays distinct from one whose rewards are present but empty, so
    // test for a value before reading.
    std::optional<GrantedRewards> Rewards;
    LeaderboardMessageRanking FinalPlacing;
    std::string EventId;
    std::string GameModeKey;
};
BOOST_DESCRIBE_STRUCT(GameModeLeaderboardMessageParameters, (),
                      (Percentile, Rewards, FinalPlacing, EventId, GameModeKey))

using GameModeLeaderboardMessagePayload = TitledPayload<GameModeLeaderboardMessageParameters>;
using GameModeLeaderboardMessageData = MessageOf<GameModeLeaderboardMessagePayload>;

struct ClanDonationMessageParameters {
    // Holds one PendingReward at most, in spite of the plural name.
    std::optional<PendingReward> Rewards;
};
BOOST_DESCRIBE_STRUCT(ClanDonationMessageParameters, (), (Rewards))

struct ClanDonationMessagePayload {
    std::string Category;
    ClanDonationMessageParameters Parameters;
    // A raw number here, while the chat payload uses DateTime; the two need a conversion before
    // they can be compared.
    int64_t Timestamp = 0;
};
BOOST_DESCRIBE_STRUCT(ClanDonationMessagePayload, (), (Category, Parameters, Timestamp))

using ClanDonationMessageData = MessageOf<ClanDonationMessagePayload>;

// The sender of a message in a club.
struct ProfilePictureData {
    std::string FacebookID;
    std::string Name;
    std::string ProfilePicture;
    std::string ProfileFrame;
    bool HasSeasonPass = false;
};
BOOST_DESCRIBE_STRUCT(ProfilePictureData, (), (FacebookID, Name, ProfilePicture, ProfileFrame, HasSeasonPass))

struct ClanChatMessagePayload {
    std::string Category;
    std::string ChatMessageType;
    std::string Message;
    vtDictionary<std::string, Param> Parameters;
    // A message may come without a sender's profile, so check for a value before reading the name
    // or picture.
    std::optional<ProfilePictureData> ProfileData;
    DateTime Timestamp;
};
BOOST_DESCRIBE_STRUCT(ClanChatMessagePayload, (),
                      (Category, ChatMessageType, Message, Parameters, ProfileData, Timestamp))

struct ClanChatMessageData : MessageOf<ClanChatMessagePayload> {
    // This field and the next belong to the message as a whole, not to its payload.
    DateTime _expiresat;
    bool ReadStatus = false;
};
// The second argument names the base. Without it, reflection would not know of the fields that
// MessageOf brings in.
BOOST_DESCRIBE_STRUCT(ClanChatMessageData, (MessageOf<ClanChatMessagePayload>), (_expiresat, ReadStatus))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::InboxRewardMessageData>();
extern template const engine::Type& engine::TypeOf<GameServer::InboxGlobalMessageData>();
extern template const engine::Type& engine::TypeOf<GameServer::LeaderboardMessageData>();
extern template const engine::Type& engine::TypeOf<GameServer::GameModeLeaderboardMessageData>();
extern template const engine::Type& engine::TypeOf<GameServer::ClanDonationMessageData>();
extern template const engine::Type& engine::TypeOf<GameServer::ClanChatMessageData>();
