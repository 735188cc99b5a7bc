#include "client/ui/collection/UpgradeStateWidget.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(UpgradeStateWidget);

void UpgradeStateWidget::SetIconState(bool)
{
    NotYetBuilt("UpgradeStateWidget.SetIconState");
}

void UpgradeStateWidget::SetButtonState(bool, bool, bool, const std::optional<Requirements>&)
{
    NotYetBuilt("UpgradeStateWidget.SetButtonState");
}

void UpgradeStateWidget::Hide()
{
    NotYetBuilt("UpgradeStateWidget.Hide");
}
