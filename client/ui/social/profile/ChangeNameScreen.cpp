#include "client/ui/social/profile/ChangeNameScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/commands/AccountCommands.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/social/profile/LocalProfanityFilter.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/base/Strings.h"
#include "engine/controls/TextInput.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/Json.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ChangeNameScreen);

namespace {

bool Says(const Json& answer, std::string_view key, bool value)
{
    const Json* member = answer.Find(key);
    return member && *member == Json(value);
}

} // namespace

void ChangeNameScreen::Show(const Callback<>& onNameChangeSuccess)
{
    const Ref<ChangeNameScreen> screen = Open();
    if (!screen)
        return;
    screen->m_successCB = onNameChangeSuccess;
    screen->OnClickTeamName();
}

void ChangeNameScreen::OnOpen()
{
    GamePopup::OnOpen();
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
}

void ChangeNameScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    HeaderPanelWidget::Instance()->ForceShowBackButton(false);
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
    m_teamNameInputField->Owner()->SetActive(false);
    const std::string newName = Trim(m_teamNameInputField->GetText());
    if (!LocalProfanityFilter::Validate(newName))
        return Reject(true);

    LoadingScreen::Show(Localization::Get("NIMBUS_CHECKING_NAME_MESSAGE"), false);
    const auto onAnswer = [this, newName](bool success, const Json& answer) { OnApproval(newName, success, answer); };
    GameNimbusRequests::ApproveName(newName, 1, false, true, false, {this, onAnswer});
}

void ChangeNameScreen::OnApproval(const std::string& newName, bool success, const Json& answer)
{
    LoadingScreen::Hide();
    const bool profanity = success && Says(answer, "Profanity", true);
    // "Result" is whether the backend objects.
    if (!success || !Says(answer, "Result", false))
        return Reject(profanity);

    const auto result = gamestate()->ExecuteCommand(CommandApi::UpdatePlayerName{.name = newName});
    audioEvents()->hubScreen.UpdateConfirmed.Play();
    if (!result || !result->success)
        return Reject(profanity);
    const Callback<> onSuccess = std::exchange(m_successCB, {});
    Close();
    onSuccess();
}

void ChangeNameScreen::Reject(bool profanity)
{
    // A tap on the name is the way to another try.
    m_teamNameInputField->SetText("");
    m_teamNameText->SetText(PlainText(gamestate()->User().GetName()));
    m_teamNameText->Owner()->SetActive(true);
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC",
                             profanity ? "NIMBUS_CHECKING_NAME_REJECT_PROFANITY_MESSAGE"
                                       : "NIMBUS_CHECKING_NAME_REJECT_GENERIC_MESSAGE",
                             false, false);
}
