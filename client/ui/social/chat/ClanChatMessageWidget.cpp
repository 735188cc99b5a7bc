#include "client/ui/social/chat/ClanChatMessageWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/ParamExtensions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "client/ui/social/profile/UserStatsScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/controls/Button.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/ui/LayoutGroup.h"

using namespace GameServer;

REGISTER_CLASS(ClanChatMessageWidget);
REGISTER_CLASS(ClanChatSeasonPassBoughtMessageWidget);

namespace {

bool IsSystem(std::string_view senderId)
{
    return EqualsIgnoringCase(senderId, "vantor") || EqualsIgnoringCase(senderId, "system");
}

JSONNode ParameterOf(const ClanChatMessageData& notice, std::string_view key)
{
    return notice.Payload.Parameters.ValueOr(key, Param()).GetJSONNode();
}

} // namespace

void ClanChatMessageWidget::SetContent(const ClanChatMessageData& notice)
{
    m_clanMessage = notice;
    const bool isUser = notice.SenderID == QSDKManager::GetTeamId();
    SetAlignment(Side::Middle);
    SetColor(notice.ReadStatus);
    SetSender(isUser);
    SetMessageText(m_nameText->GetName(), isUser);
    SetTimestampText();
    SetReward();
}

void ClanChatMessageWidget::SetColor(bool isRead)
{
    const auto& colors = Tuning::uiVisual()->chat;
    m_headerBg->SetColor(isRead ? colors.oldMessageHeaderColor : colors.systemMessageHeaderColor);
    SetEntryColor(colors.normalMessageBgColor);
}

void ClanChatMessageWidget::SetSender(bool isUser)
{
    const auto state = gamestate();
    const bool isSystem = IsSystem(m_clanMessage.SenderID);
    const ClubMemberData* member = isSystem ? nullptr : FindMember(m_clanMessage.SenderID);
    const ProfilePictureData record = m_clanMessage.Payload.ProfileData.value_or(ProfilePictureData());

    const bool hasPicture = !isSystem && m_clanMessage.Payload.ProfileData;
    m_profilePicture->Owner()->SetActive(hasPicture);
    m_clubIcon->SetActive(!hasPicture);
    m_positionText->SetText(RankText(member));
    if (isUser) {
        m_profilePicture->SetupForSide(0, state);
        return m_nameText->SetName(state->User().GetName(), state->User().HasPurchasedSeasonPass());
    }
    ShowOthersPicture(*m_profilePicture, member, record);
    m_nameText->SetName(member ? member->Name : record.Name,
                        member ? member->PurchasedSeasonPass : record.HasSeasonPass);
}

void ClanChatMessageWidget::SetMessageText(const std::string& senderName, bool)
{
    const auto translated = [](const std::string& text) { return Translations::Find(text).value_or(PlainText(text)); };
    const JSONNode formatParams = ParameterOf(m_clanMessage, "FormatParams");
    std::vector<std::string> values;
    for (int64_t index = 0; index < formatParams.GetChildCount(); ++index)
        values.push_back(translated(formatParams[index].GetString()));
    const std::vector<FormatArgument> arguments(values.begin(), values.end());

    // Piece by piece, so that neither the name nor a value is ever taken for a placeholder.
    std::vector<std::string> pieces = Split(translated(m_clanMessage.Payload.Message), "{SenderName}");
    if (!arguments.empty())
        for (std::string& piece : pieces)
            piece = FormatList(piece, arguments);
    m_messageText->SetText(Join(pieces, PlainText(senderName)));
}

void ClanChatMessageWidget::SetReward()
{
    m_reward->SetActive(false);
    const JSONNode rewards = ParameterOf(m_clanMessage, "Rewards");
    if (!rewards.IsObject())
        return;
    m_prizeDisplayReward->SetupFromPendingReward(ParamExtensions::As<PendingReward>(rewards));
    m_claimPrizeButton->SetInteractable(!m_clanMessage.ReadStatus && m_prizeDisplayReward->CanClaimPrize(gamestate()));
    m_reward->SetActive(true);
}

void ClanChatMessageWidget::SetTimestampText()
{
    m_timestampText->SetText(AgeText(Clock::UtcNow() - m_clanMessage.Payload.Timestamp));
}

void ClanChatMessageWidget::RewardSelected()
{
    MessageRewardScreen::Show(m_clanMessage);
    SetColor(true);
    m_claimPrizeButton->SetInteractable(false);
}

void ClanChatMessageWidget::OnProfilePicClicked()
{
    if (!m_clanMessage.SenderID.empty())
        UserStatsScreen::Show(m_clanMessage.SenderID, ClubStateData::Instance);
}

void ClanChatSeasonPassBoughtMessageWidget::SetMessageText(const std::string&, bool isUser)
{
    const bool hasPass = gamestate()->User().HasPurchasedSeasonPass();
    const char* othersTerm =
        hasPass ? "CLAN_CHAT_PURCHASED_SEASON_PASS_MESSAGE" : "CLAN_CHAT_PURCHASED_SEASON_PASS_CONTRIBUTE";
    m_messageText->SetText(Localization::Get(isUser ? "CLAN_CHAT_PURCHASED_SEASON_PASS_MESSAGE_SELF" : othersTerm));
    m_purchase->SetActive(!isUser && !hasPass);
}

void ClanChatSeasonPassBoughtMessageWidget::OnPurchasePressed()
{
    SeasonPassScreen::OpenSeasonPassPurchaseScreen(gamestate());
}
