#include "client/ui/modes/difficulty/SelectDifficulty.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(SelectDifficultyButtonWidget);
REGISTER_CLASS(SelectDifficultyConfirmPopup);

void SelectDifficultyButtonWidget::Setup(const std::string& difficulty, const std::string& label,
                                         const OnClickCallback& callback)
{
    m_difficulty = difficulty;
    m_callback = callback;
    difficultyText->SetText(label);
}

void SelectDifficultyButtonWidget::SetSelected(bool selected)
{
    activeButton->SetActive(!selected);
    difficultyText->SetColor(selected ? activeTabButtonColor : inactiveTabButtonColor);
}

void SelectDifficultyConfirmPopup::Show(const OnConfirmCallback& callback)
{
    Open()->m_callback = callback;
}

void SelectDifficultyConfirmPopup::OnButtonClicked(bool confirm)
{
    const OnConfirmCallback callback = m_callback;
    Close();
    callback(confirm);
}
