#pragma once

#include "engine/ui/Layout.h"

#include <utility>

namespace engine {

// The base of components that take part in the layout: it marks the layout when the component is switched on or off,
// and when its object is resized or moved to another parent. A class that overrides one of its hooks calls the base.
class LayoutBehaviour : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void MarkLayout() const { Layout::Mark(*this); }

protected:
    // For setters: only a changed value marks.
    template<class T>
    void SetAndMarkLayout(T& field, const std::type_identity_t<T>& value)
    {
        if (std::exchange(field, value) != value)
            MarkLayout();
    }

    void OnEnable() override { MarkLayout(); }
    void OnDisable() override { MarkLayout(); }
    void OnRectResized() override { MarkLayout(); }
    void OnParentChanged() override { MarkLayout(); }

private:
    BOOST_DESCRIBE_CLASS(LayoutBehaviour, (Component), (), (), ())
};

} // namespace engine
