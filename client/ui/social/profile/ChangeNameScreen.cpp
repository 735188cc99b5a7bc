#include "client/ui/social/profile/ChangeNameScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/social/profile/NameApproval.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/controls/TextInput.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ChangeNameScreen);

void ChangeNameScreen::Show(const Callback<>& onNameChangeSuccess)
{
    const Ref<ChangeNameScreen> screen = Open();
    if (!screen)
        return;
    screen->m_successCB = onNameChangeSuccess;
    screen->OnClickTeamName();
}

void ChangeNameScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    // The old name shows after a rejection, whose message has just been read.
    if (m_teamNameText->Owner()->IsActiveSelf())
        OnClickTeamName();
}

void ChangeNameScreen::OnClickTeamName()
{
    m_teamNameText->Owner()->SetActive(false);
    m_teamNameInputField->Owner()->SetActive(true);
    m_teamNameInputField->SetText("");
    m_teamNameInputField->Focus();
}

void ChangeNameScreen::OnUpdate()
{
    const bool isPaid = gamestate()->User().HasChangedName();
    const bool isEmpty = m_teamNameInputField->GetText().empty();
    m_freeButton->Owner()->SetActive(!isPaid);
    m_freeButton->SetInteractable(!isEmpty);
    m_buyButton->Owner()->SetActive(isPaid);
    if (!isPaid)
        return;
    const CurrencyDict cost = gamestate()->Game().NameChangeCost();
    m_buyButton->SetPrice(cost, gamestate()->Currency().CanAfford(cost));
    m_buyButton->SetDisabled(isEmpty);
}

void ChangeNameScreen::OnBuyButtonPressed()
{
    const CurrencyDict cost = gamestate()->Game().NameChangeCost();
    if (!gamestate()->Currency().CanAfford(cost))
        return PremiumCurrencyOfferPopupScreen::Show(cost);
    ChangePlayerName();
}

void ChangeNameScreen::ChangePlayerName()
{
    using NameApproval::Verdict;
    m_teamNameInputField->Owner()->SetActive(false);
    const std::string newName = Trim(m_teamNameInputField->GetText());
    const auto onVerdict = [this, newName](Verdict verdict) {
        if (verdict == Verdict::Accepted)
            OnApproved(newName);
        else
            Reject(verdict == Verdict::Profane);
    };
    NameApproval::Ask(NameApproval::Kind::Team, newName, "NIMBUS_CHECKING_NAME_MESSAGE", {this, onVerdict});
}

void ChangeNameScreen::OnApproved(const std::string& newName)
{
    const auto result = gamestate()->ExecuteCommand(CommandApi::UpdatePlayerName{.name = newName});
    audioEvents()->hubScreen.UpdateConfirmed.Play();
    if (!result || !result->success)
        return Reject(false);
    // The weekly league shows the name, too.
    QSDKLocalCache::ForceUpdate<TeamLeaderboardStateData>(true);
    const Callback<> onSuccess = std::exchange(m_successCB, {});
    Close();
    onSuccess();
}

void ChangeNameScreen::Reject(bool profanity)
{
    m_teamNameInputField->SetText("");
    m_teamNameText->SetText(PlainText(gamestate()->User().GetName()));
    m_teamNameText->Owner()->SetActive(true);
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC",
                             profanity ? "NIMBUS_CHECKING_NAME_REJECT_PROFANITY_MESSAGE"
                                       : "NIMBUS_CHECKING_NAME_REJECT_GENERIC_MESSAGE",
                             false, false);
}
