#pragma once

#include "client/common/Singleton.h"
#include "client/ui/framework/BarOrder.h"

class HeaderPanelWidget : public Singleton<HeaderPanelWidget> {
public:
    static void Show();
    static void Hide();
    static void MoveToTopOrder();
    static void BackToOriginalOrder();

private:
    void OnAwake() override;

    BarOrder m_order;

    BOOST_DESCRIBE_CLASS(HeaderPanelWidget, (Singleton<HeaderPanelWidget>), (), (), ())
};
