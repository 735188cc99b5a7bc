#include "client/ui/framework/HeaderPanelWidget.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HeaderPanelWidget);

void HeaderPanelWidget::OnAwake()
{
    m_order = BarOrder(GetComponent<Canvas>());
}

void HeaderPanelWidget::Show()
{
    if (s_instance)
        s_instance->Owner()->SetActive(true);
}

void HeaderPanelWidget::Hide()
{
    if (s_instance)
        s_instance->Owner()->SetActive(false);
}

void HeaderPanelWidget::MoveToTopOrder()
{
    if (s_instance)
        s_instance->m_order.MoveToTop();
}

void HeaderPanelWidget::BackToOriginalOrder()
{
    if (s_instance)
        s_instance->m_order.BackToOriginal();
}
