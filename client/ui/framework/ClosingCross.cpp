#include "client/ui/framework/ClosingCross.h"

#include "client/ui/framework/HeaderPanelWidget.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ClosingCross);

void ClosingCross::OnEnable()
{
    HeaderPanelWidget::FitButtonsToScreens();
}

void ClosingCross::OnDisable()
{
    HeaderPanelWidget::FitButtonsToScreens();
}
