/*
 * Declares the values of the club and inbox commands, which run by Execute without a result except
 * for InboxReadMsgGrantedRewards.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/commands/BaseCommand.h"
#include "client/rules/economy/GrantedRewards.h"

namespace GameServer::CommandApi::Club {

// Setting only the two ids by name leaves the base to its own constructors, LiveCommand first, so
// is_live_command and refresh_client_gamestate both end up true.
struct ClubDonateCard : RefreshingLiveCommand {
    std::string CardId;
    // Of the mate who asked for it.
    std::string requestTeamId;

    void Execute() const;
};

// The second template argument swaps the base, which makes a command without values live and
// refreshing too.
struct SkipClanDonationTimeout : PlainCommand<"Command_SkipClanDonationTimeout", RefreshingLiveCommand> {};
struct DeductClubCreationCost : PlainCommand<"Command_DeductClubCreationCost"> {};

struct UpdateClubContributionLastViewed : BaseCommand {
    int64_t current_league = 0;

    void Execute() const;
};

struct UpdateClubLeaderboardLastViewed : BaseCommand {
    int64_t current_league = 0;

    void Execute() const;
};

struct InboxReadMsg : BaseCommand {
    std::string messageId;

    void Execute() const;
};

struct InboxReadMsgGrantedRewards : BaseCommand {
    std::string messageId;

    // The optional may be empty, so test it before reading the rewards.
    std::optional<GrantedRewards> Execute() const;
};

struct InboxReadMsgInHub : BaseCommand {
    std::string messageId;

    void Execute() const;
};

struct InboxReadMsgNoRewards : BaseCommand {
    std::string messageId;

    void Execute() const;
};

struct Debug_SetClanDivision : RefreshingLiveCommand {
    int division = 0;

    void Execute() const;
};

} // namespace GameServer::CommandApi::Club
