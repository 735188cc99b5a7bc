#pragma once

#include "client/ui/framework/MenuManager.h"
#include "engine/ui/Canvas.h"

// Where the header or the bottom bar is drawn: at its authored order, which is under the dialogs, or above them.
class BarOrder {
public:
    BarOrder() = default;

    explicit BarOrder(Ref<Canvas> canvas)
        : m_canvas(canvas)
        , m_originalOrder(canvas->SortOrder())
        , m_order(m_originalOrder)
    {}

    void MoveToTop() { Set(std::max(m_order, OrderAboveScreens())); }
    // As it stood while that screen was on top, so that what has opened over it covers the bar, too.
    void MoveOver(Ref<Canvas> screen) { Set(std::max(m_originalOrder, screen->SortOrder() + 1)); }
    void BackToOriginal() { Set(std::min(m_order, m_originalOrder)); }

    // Above them all for a while. Then it is where the screens have wanted it meanwhile.
    void Lift(bool isLifted)
    {
        m_isLifted = isLifted;
        Set(m_order);
    }

private:
    int OrderAboveScreens() const
    {
        return MenuManager::PeekMenuStack() ? MenuManager::GetTopCanvas()->SortOrder() + 1 : m_order;
    }

    void Set(int order)
    {
        m_order = order;
        m_canvas->SetSortOrder(m_isLifted ? std::max(order, OrderAboveScreens()) : order);
    }

    Ref<Canvas> m_canvas;
    int m_originalOrder = 99;
    int m_order = 99;
    bool m_isLifted = false;
};
