#pragma once

#include "client/ui/framework/GameMenu.h"

class CurrencyButton;

namespace engine {
class TextInput;
} // namespace engine

// Gives the team a new name, which must pass the local filter, the backend and the rules. The first change is free.
class ChangeNameScreen : public GamePopup<ChangeNameScreen> {
public:
    // The action runs only after a change, when the dialog has closed.
    static void Show(const Callback<>& onNameChangeSuccess = {});

    void OnClickTeamName();
    void OnFreeButtonPressed() { ChangePlayerName(); }
    void OnBuyButtonPressed();
    void OnOkButtonClicked() override {}

private:
    void OnRefresh() override;
    void OnUpdate() override;

    void ChangePlayerName();
    void OnApproved(const std::string& newName);
    void Reject(bool profanity);

    Ref<TextInput> m_teamNameInputField;
    Ref<Text> m_teamNameText;
    Ref<Button> m_freeButton;
    Ref<CurrencyButton> m_buyButton;

    Callback<> m_successCB;

    BOOST_DESCRIBE_CLASS(ChangeNameScreen, (GamePopup), (OnClickTeamName, OnFreeButtonPressed, OnBuyButtonPressed), (),
                         (m_teamNameInputField, m_teamNameText, m_freeButton, m_buyButton))
};
