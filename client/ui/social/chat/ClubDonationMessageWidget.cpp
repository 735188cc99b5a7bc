#include "client/ui/social/chat/ClubDonationMessageWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/social/chat/ClubMessageBoardWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/ui/LayoutGroup.h"

using namespace GameServer;

REGISTER_CLASS(ClubDonationMessageWidget);
REGISTER_CLASS(ClubDonationGroup);

void ClubDonationGroup::MarkFields(Marks<ClubDonationGroup>& marks)
{
    marks[&ClubDonationGroup::donateButton].EmptyByDefault();
}

int64_t ClubDonationMessageWidget::GetDonationAmount(const DonationRequest& request)
{
    const float share = static_cast<float>(request.MaxDonationPercent) / 100 * static_cast<float>(request.Request);
    return RoundTowardZero<int64_t>(std::max(share, static_cast<float>(request.MinimumDonation)));
}

void ClubDonationMessageWidget::SetContent(const std::string& requestTeamId, const DonationRequest& request,
                                           bool isUser, Ref<ClubMessageBoardWidget> board)
{
    m_requestTeamId = requestTeamId;
    m_donationRequest = request;
    m_parentWidget = board;

    m_leftSide->Owner()->SetActive(!isUser);
    m_rightSide->Owner()->SetActive(isUser);
    ClubDonationGroup& side = isUser ? *m_rightSide : *m_leftSide;
    SetAlignment(isUser ? Side::Right : Side::Left);
    SetEntryColor(isUser ? m_playerMessageBgColor : m_normalMessageBgColor);
    side.headerBg->SetColor(isUser ? m_playerMessageHeaderColor : m_newMessageHeaderColor);
    ShowRequest(side);
    ShowRequester(side, isUser);
}

void ClubDonationMessageWidget::ShowRequest(ClubDonationGroup& side) const
{
    const auto state = gamestate();
    const DonationRequest& request = m_donationRequest;
    side.timestampText->SetText(AgeText(ServerTime::UtcNow() - request.GetStartTime()));
    side.cardIcon->SetCardId(state, request.CardId);
    side.cardIcon->SetProgressBarAndBeginnerPlayer(false);
    side.youHaveText->SetText(Format("{0}/{1}", state->Cards().GetCardDuplicateCount(request.CardId),
                                     state->Cards().GetCardLevelUpgradeRequirements(request.CardId).Duplicates));
    side.cardReceivedAmountText->SetText(Format("{0}/{1}", request.RequestFilled, request.Request));
    side.cardReceivedSlider->SetRange(0, static_cast<float>(request.Request));
    side.cardReceivedSlider->SetValue(static_cast<float>(request.RequestFilled));
}

void ClubDonationMessageWidget::ShowRequester(ClubDonationGroup& side, bool isUser) const
{
    const auto state = gamestate();
    const ClubMemberData* member = FindMember(m_requestTeamId);
    side.memberPositionText->SetText(RankText(member));
    if (isUser) {
        side.memberNameText->SetText(PlainText(state->User().GetName()));
        return side.profilePicture->SetupForSide(0, state);
    }
    side.memberNameText->SetText(member ? PlainText(member->Name) : "");
    ShowOthersPicture(*side.profilePicture, member, {});
    // The amount tells why a player who has fewer cannot give.
    const int64_t amount = GetDonationAmount(m_donationRequest);
    const Ref<Text> label = side.donateButton->Owner()->GetComponentInChildren<Text>(Inactive::Include);
    label->SetText(Format(Localization::Get("DONATION_ROW_DONATE"), amount));
    side.donateButton->SetInteractable(state->Cards().CanDonateCard(m_donationRequest.CardId, amount) &&
                                       !m_donationRequest.Donations.Contains(QSDKManager::GetTeamId()));
}

void ClubDonationMessageWidget::DonateCard()
{
    m_parentWidget->DonateCard(m_donationRequest, GetDonationAmount(m_donationRequest), m_requestTeamId);
}
