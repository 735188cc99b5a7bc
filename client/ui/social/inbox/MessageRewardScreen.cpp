#include "client/ui/social/inbox/MessageRewardScreen.h"

#include "client/common/Localization.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/CoinRewardPopupScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

#include <set>

using namespace GameServer;

REGISTER_CLASS(MessageRewardScreen);

namespace {

const StartupHook kReload{StartupHook::Reset, &MessageRewardScreen::Reload};

std::set<std::string> s_processedMessageIds;

bool IsOnTop(std::string_view screenName)
{
    const Ref<Menu> top = MenuManager::Instance() ? MenuManager::GetTopMenu() : nullptr;
    return top && top->Name() == screenName;
}

const char* LeagueChangeTerm(const LeaderboardMessageRanking& placing)
{
    if (placing.Rank <= placing.PromoteRank && placing.Division < TeamLeaderboardStateData::GetLeagueCount() - 1)
        return "TOURNAMENT_LEAGUE_CHANGE_PROMOTION_TITLE";
    if (placing.Rank > placing.DemoteRank && placing.Division > 0)
        return "TOURNAMENT_LEAGUE_CHANGE_DEMOTION_TITLE";
    return "TOURNAMENT_LEAGUE_CHANGE_NOCHANGE_TITLE";
}

std::string LeagueResultText(const LeaderboardMessagePayload& payload)
{
    const std::optional<std::string> format = Translations::Find(payload.Body);
    if (!format)
        return payload.Body;
    const LeaderboardMessageRanking& placing = payload.Parameters.FinalPlacing;
    const std::string& leagueId = TeamLeaderboardStateData::GetLeagueClientAssetIdForLeagueIndex(
        gamestate()->TournamentTuning(), static_cast<int>(placing.Division));
    return Localization::Get(LeagueChangeTerm(placing)) + "\n" +
           Format(*format, placing.Rank, Tuning::leagueVisual()->GetData(leagueId).DisplayName());
}

bool IsPlainCurrency(const GrantedRewards& rewards)
{
    using enum CurrencyType;
    constexpr CurrencyType kWithPopup[] = {Regular, Premium, Energy, GenericToken, EventToken, PremiumToken, Trophy};
    return rewards.receipt.empty() && rewards.totalCardCount == 0 &&
           std::ranges::any_of(kWithPopup, [&](CurrencyType type) { return rewards.currency.HasCurrency(type); });
}

void Present(const GrantedRewards& rewards)
{
    if (IsPlainCurrency(rewards))
        return CoinRewardPopupScreen::Announce(rewards.currency, "DIALOG_CURRENCY_REWARD_IAP_TRANSACTION");
    const OpenCrateScreen::RewardVisual* visual = nullptr;
    Guard([&] { visual = OpenCrateScreen::GetRewardVisualKey(rewards); });
    OpenCrateScreen::Show(rewards, visual ? visual : Tuning::crateVisual()->GetRewardVisuals("Free"),
                          &OpenCrateScreen::RestartHubAfterComplete, PendingRewardType::NoType);
}

} // namespace

void MessageRewardScreen::Show(const InboxRewardMessageData& message)
{
    if (IsOnTop("HubScreen") && !Tutorial::HasTutorialMatchLeft())
        Offer(message, message.Payload.Title, message.Payload.Body, "OpenInboxReward");
}

void MessageRewardScreen::Show(const LeaderboardMessageData& message)
{
    if (IsOnTop("WeeklyTournamentLeagueChangeScreen") || IsOnTop("HubScreen"))
        Offer(
            message, message.Payload.Title, LeagueResultText(message.Payload), "OpenLeaderboardReward",
            [](const std::optional<GrantedRewards>& rewards) { Analytics::weeklytournamentClaimRewards(rewards); },
            // The player has claimed it on the results.
            "INBOX_OPEN");
}

void MessageRewardScreen::Show(const ClanDonationMessageData& message, const std::string& title,
                               const std::string& body)
{
    if (IsOnTop("ClubsScreen"))
        Offer(message, title, body, "OpenClanDonationReward", [](const std::optional<GrantedRewards>&) {
            gamestate()->ExecuteCommand(
                CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = "DonateClub", .count = 1});
        });
}

void MessageRewardScreen::Show(const ClanChatMessageData& message)
{
    const std::string text = Localization::Get("CRATE_CLAIM_MESSAGE");
    // The player has claimed it in the chat.
    Offer(message, text, text, "OpenChatDonationReward", {}, "INBOX_OPEN");
}

void MessageRewardScreen::Consume(const LeaderboardMessageData& message)
{
    if (IsMessageRewardGrantedLocally(message.MsgId))
        return;
    gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsgNoRewards{.messageId = message.MsgId});
    s_processedMessageIds.insert(message.MsgId);
}

bool MessageRewardScreen::IsMessageRewardGrantedLocally(const std::string& msgId)
{
    return s_processedMessageIds.contains(msgId);
}

void MessageRewardScreen::Reload()
{
    IsRewardsClaimed = true;
    IsClaimingRewards = false;
    s_processedMessageIds.clear();
}

void MessageRewardScreen::Offer(const IMessageData& message, const std::string& title, const std::string& body,
                                const char* postReason, const OnGranted& onGranted, const char* confirmTerm)
{
    const Ref<MessageRewardScreen> screen = IsMessageRewardGrantedLocally(message.MsgId) ? nullptr : Open();
    if (!screen)
        return;
    IsRewardsClaimed = false;
    screen->m_dialog->Show(title, body, false, false);
    screen->m_dialog->SetOnConfirmButtonText(confirmTerm);
    screen->m_dialog->SetOnConfirmButtonBackground(GenericPopupDialog::ButtonBackgroundColor::Yellow);
    screen->m_dialog->SetOnConfirmAction([=, id = message.MessageId()] { MessageGranting(id, postReason, onGranted); });
}

void MessageRewardScreen::MessageGranting(const std::string& messageId, const std::string& postReason,
                                          const OnGranted& onGranted)
{
    if (messageId.empty()) {
        IsRewardsClaimed = true;
        return;
    }
    gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsg{.messageId = messageId});
    IsClaimingRewards = true;
    const auto present = [=](const std::optional<GrantedRewards>& rewards) {
        s_processedMessageIds.insert(messageId);
        if (rewards)
            Present(*rewards);
        onGranted(rewards);
    };
    RewardClaims::AwaitRewards(postReason, present, [] {
        IsClaimingRewards = false;
        IsRewardsClaimed = true;
        QSDKLocalCache::ForceUpdate<InboxStateData>(false);
    });
}

void MessageRewardScreen::OnEnable()
{
    QSDKLocalCache::Listen<InboxStateData>({this, &MessageRewardScreen::OnInboxDataUpdate});
}

void MessageRewardScreen::OnDisable()
{
    QSDKLocalCache::Release<InboxStateData>({this, &MessageRewardScreen::OnInboxDataUpdate});
    // Closed without an answer, by another dialog or a reboot: nobody may wait for this offer any longer.
    if (m_dialog && m_dialog->IsOpen())
        IsRewardsClaimed = true;
}
