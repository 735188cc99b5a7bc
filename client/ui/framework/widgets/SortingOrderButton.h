/*
 * Turns three states of a sort button into pairs of flags for one Show, which does the switching.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <vector>

// Shows whether a list is sorted by its button, and which way.
class SortingOrderButton : public Component {
public:
    void SetNone() { Show(false, false); }
    void SetAscending() { Show(true, false); }
    void SetDescending() { Show(false, true); }

private:
    void Show(bool ascending, bool descending) const;

    // These show for either direction, the next two lists for one direction each, and SetNone
    // hides all three.
    std::vector<Ref<SceneObject>> m_enableParts;
    std::vector<Ref<SceneObject>> m_ascendingParts;
    std::vector<Ref<SceneObject>> m_descendingParts;

    BOOST_DESCRIBE_CLASS(SortingOrderButton, (Component), (), (), (m_enableParts, m_ascendingParts, m_descendingParts))
};
