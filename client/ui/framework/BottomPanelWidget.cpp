#include "client/ui/framework/BottomPanelWidget.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BottomPanelWidget);

void BottomPanelWidget::OnAwake()
{
    m_order = BarOrder(GetComponent<Canvas>());
}

void BottomPanelWidget::Show()
{
    if (s_instance)
        s_instance->Owner()->SetActive(true);
}

void BottomPanelWidget::Hide()
{
    if (s_instance)
        s_instance->Owner()->SetActive(false);
}

void BottomPanelWidget::MoveToTopOrder()
{
    if (s_instance)
        s_instance->m_order.MoveToTop();
}

void BottomPanelWidget::BackToOriginalOrder()
{
    if (s_instance)
        s_instance->m_order.BackToOriginal();
}
