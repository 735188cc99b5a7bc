#pragma once

#include "client/common/Singleton.h"
#include "client/ui/framework/BarOrder.h"

class BottomPanelWidget : public Singleton<BottomPanelWidget> {
public:
    static void Show();
    static void Hide();
    static void MoveToTopOrder();
    static void BackToOriginalOrder();

private:
    void OnAwake() override;

    BarOrder m_order;

    BOOST_DESCRIBE_CLASS(BottomPanelWidget, (Singleton<BottomPanelWidget>), (), (), ())
};
