#pragma once

#include "client/ui/framework/MenuManager.h"
#include "engine/ui/Canvas.h"

// Where the header or the bottom bar is drawn: at its authored order, which is under the dialogs, or above them.
class BarOrder {
public:
    BarOrder() = default;

    explicit BarOrder(Ref<Canvas> canvas)
        : m_canvas(canvas)
        , m_originalSortingOrder(canvas->SortOrder())
    {}

    void MoveToTop() const
    {
        if (MenuManager::PeekMenuStack())
            m_canvas->SetSortOrder(std::max(m_canvas->SortOrder(), MenuManager::GetTopCanvas()->SortOrder() + 1));
    }

    void BackToOriginal() const { m_canvas->SetSortOrder(std::min(m_canvas->SortOrder(), m_originalSortingOrder)); }

private:
    Ref<Canvas> m_canvas;
    int m_originalSortingOrder = 99;
};
