#include "client/ui/collection/UpgradeStateWidget.h"

#include "client/common/StringFormatExtensions.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(UpgradeStateWidget);
REGISTER_CLASS(CardXPIcon);

void UpgradeStateWidget::MarkFields(Marks<UpgradeStateWidget>& marks)
{
    marks[&UpgradeStateWidget::upgradeButton].EmptyByDefault();
    marks[&UpgradeStateWidget::upgradeButtonText].EmptyByDefault();
    marks[&UpgradeStateWidget::upgradeMsgButtonText].EmptyByDefault();
}

Ref<SceneObject> UpgradeStateWidget::Area() const
{
    return upgradeIcon->Owner()->Parent();
}

void UpgradeStateWidget::SetIconState(bool upgradeReady)
{
    if (!m_upgradeIconStartingPosition)
        m_upgradeIconStartingPosition = upgradeIcon->LocalPosition();
    Area()->SetActive(true);
    upgradeIcon->Owner()->SetActive(upgradeReady);
    Tweens::KillAll(upgradeIcon);
    if (!upgradeReady)
        return;
    upgradeIcon->SetLocalPosition(*m_upgradeIconStartingPosition);
    Tweens::JumpLocal(upgradeIcon, *m_upgradeIconStartingPosition, 10, 2, 1).Forever();
}

void UpgradeStateWidget::SetButtonState(bool upgradeReady, bool hasCurrency, bool,
                                        const std::optional<Requirements>& requirements)
{
    if (!upgradeButton)
        return;
    const bool isAtTop = requirements && !upgradeReady && !requirements->Price.Contains("Regular");
    Owner()->SetActive(!isAtTop);
    upgradeButton->Owner()->SetActive(requirements.has_value());
    if (!requirements || isAtTop)
        return;

    const auto& looks = Tuning::uiVisual()->screen.upgradeButton;
    const bool isPressable = upgradeReady && (hasCurrency || !disableButton);
    const auto& look = isPressable ? looks.ready : looks.insufficent;
    const Color payable = upgradeReady ? looks.ready.costTextColor : looks.insufficent.textColor;

    upgradeButtonText->SetText(StringFormatExtensions::FormatPrice(requirements->Price.ValueOr("Regular", 0)));
    upgradeButtonText->SetColor(hasCurrency ? payable : looks.insufficent.costTextColor);
    if (upgradeMsgButtonText)
        upgradeMsgButtonText->SetColor(look.textColor);
    upgradeButton->GetComponent<Graphic>()->SetColor(look.buttonSprite);
    upgradeButton->SetInteractable(isPressable);
}

bool UpgradeStateWidget::GetIsButtonInteractible() const
{
    return upgradeButton && upgradeButton->Owner()->IsActiveInHierarchy() && upgradeButton->IsInteractable() &&
           Area()->IsActiveSelf();
}

void CardXPIcon::Setup(int xp)
{
    if (xp == 0)
        Owner()->SetActive(false);
    xpText->SetText(Format("+{0}", xp));
}
