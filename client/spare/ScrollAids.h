#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <vector>

namespace engine {
class PageSnap;
class Toggle;
} // namespace engine

// Beside a horizontal scroll view: keeps as much of the content in view as its second child is wide.
class ScrollRestrictor : public Component {
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ScrollRestrictor, (Component), (), (), ())
};

// Keeps one toggle for each page in step with the pages.
class ScrollSnapToggleNavigation : public Component {
public:
    std::vector<Ref<Toggle>> toggles;
    Ref<PageSnap> scrollSnap;

private:
    void OnStart() override;

    void OnPageChanged(int page);

    int m_selectedPage = -1;

    BOOST_DESCRIBE_CLASS(ScrollSnapToggleNavigation, (Component), (toggles, scrollSnap), (), ())
};
