#pragma once

#include "client/ui/framework/DialogScreen.h"

class ItemPanel;

namespace engine {
class ToggleGroup;
}

// The choice of the card to ask the club for.
class SelectCardRequestScreen : public GamePopup<SelectCardRequestScreen> {
public:
    // It stays open until the second argument is called.
    using CardSelectedCallback = Callback<const std::string& /*cardId*/, const Callback<>& /*close*/>;

    static void Show(const CardSelectedCallback&);
    void OnOkButtonClicked() override;

private:
    void OnOpen() override;
    void OnRefresh() override;

    void Fill();
    void AddCard(const std::string& cardId, Ref<SceneObject> item);
    void Select(const std::string& cardId);

    Ref<ItemPanel> m_cardList;
    Ref<Text> m_descriptionText;
    Ref<ToggleGroup> m_toggleGroup;

    CardSelectedCallback m_cardSelectedCallback;
    std::string m_selectedCard;

    BOOST_DESCRIBE_CLASS(SelectCardRequestScreen, (GamePopup), (), (), (m_cardList, m_descriptionText, m_toggleGroup))
};

// A message about the wait between two requests, in a dialog of its own. The board uses GenericPopupScreen instead.
class CardRequestCooldownScreen : public MenuOf<CardRequestCooldownScreen, DialogScreen> {
public:
    static void Show(const std::string& title, const std::string& message, bool showCloseButton);
    static void DoubleConfirmationDialog(const std::string& title, const std::string& message,
                                         const Callback<>& onConfirm);

    // These come right after a showing.
    static void SetOnConfirmAction(const Callback<>& action) { Instance()->m_dialog->SetOnConfirmAction(action); }
    static void SetOnCancelAction(const Callback<>& action) { Instance()->m_dialog->SetOnCancelAction(action); }
    static void SetOnConfirmButtonText(const std::string& text) { Instance()->m_dialog->SetOnConfirmButtonText(text); }
    static void SetBgImageColorOverride(Color color) { Instance()->m_dialog->SetBgImageColorOverride(color); }
    static Vector3 GetBackgroundPosition() { return Instance()->m_dialog->GetBackgroundPosition(); }

private:
    BOOST_DESCRIBE_CLASS(CardRequestCooldownScreen, (DialogScreen), (), (), ())
};
