/*
 * Lets the player pick one card and hands its id to whoever opened the screen; a second class
 * shows messages in a dialog of its own. Opening and refreshing both run Fill, which writes the
 * description, clears the choice and builds the list anew. A row's toggle reports to Select, which
 * stores the id and enables the OK button.
 */
#include "client/ui/social/chat/SelectCardRequestScreen.h"

#include "client/common/Localization.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/TestInventoryIcon.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Format.h"
#include "engine/controls/Toggle.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(SelectCardRequestScreen);
REGISTER_CLASS(CardRequestCooldownScreen);

void SelectCardRequestScreen::Show(const CardSelectedCallback& cardSelectedCallback)
{
    // The callback is stored after Open has returned, so OnOpen must not count on it.
    if (const Ref<SelectCardRequestScreen> screen = Open())
        screen->m_cardSelectedCallback = cardSelectedCallback;
}

void SelectCardRequestScreen::OnOpen()
{
    GamePopup::OnOpen();
    Fill();
}

void SelectCardRequestScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    Fill();
}

void SelectCardRequestScreen::Fill()
{
    std::string description = Localization::Get("DONATION_REQUEST_CARD_HEADER");
    for (const auto& [rarity, copies] : gamestate()->Clubs().GetAvailableDonationRarities())
        description += Format("\n- {0} {1}", copies, Tuning::uiVisual()->rarity.GetRarityTitle(rarity));
    m_descriptionText->SetText(description);

    // A refresh drops an earlier pick, and OK stays disabled until a toggle goes on.
    Select("");
    m_cardList->Populate(gamestate()->Cards().GetDonationRequestableCards(),
                         [this](const std::string& cardId, Ref<SceneObject> item) { AddCard(cardId, item); });
}

void SelectCardRequestScreen::AddCard(const std::string& cardId, Ref<SceneObject> item)
{
    item->GetComponentInChildren<TestInventoryIcon>()->SetCardId(gamestate(), cardId);
    const Ref<Toggle> toggle = item->GetComponent<Toggle>();
    toggle->SetGroup(m_toggleGroup);
    // Should the row have been used before, its toggle may be on and still report another card. It
    // is reset quietly and its listeners are cleared before the new one is added.
    toggle->SetOnQuietly(false);
    toggle->onValueChanged.Clear();
    toggle->onValueChanged.Add(this, [this, cardId](bool isOn) {
        // Going off is ignored, so when the choice moves to another row, the order of the two
        // calls doesn't matter.
        if (isOn)
            Select(cardId);
    });
}

void SelectCardRequestScreen::Select(const std::string& cardId)
{
    m_selectedCard = cardId;
    okButton->SetInteractable(!cardId.empty());
}

void SelectCardRequestScreen::OnOkButtonClicked()
{
    // Hands over a copy, because Select would change m_selectedCard under the callee if the
    // callback led to a refresh.
    if (!m_selectedCard.empty())
        m_cardSelectedCallback(std::string(m_selectedCard), &SelectCardRequestScreen::Close);
}

void CardRequestCooldownScreen::Show(const std::string& title, const std::string& message, bool showCloseButton)
{
    Open()->m_dialog->Show(title, message, showCloseButton, false);
}

void CardRequestCooldownScreen::DoubleConfirmationDialog(const std::string& title, const std::string& message,
                                                         const Callback<>& onConfirm)
{
    // Showing comes first, as the setters reach the dialog through Instance(). The empty cancel
    // action replaces one that an earlier use may have left.
    Show(title, message, true);
    SetOnConfirmAction(onConfirm);
    SetOnCancelAction({});
}
