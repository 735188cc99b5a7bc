/*
 * Adds up what one controller sets on a rectangle by joining its matching entries.
 */
#include "engine/ui/DrivenValues.h"

namespace engine {

Driven DrivenValues::Of(const RectTransform& rect) const
{
    Driven all = Driven::Nothing;
    for (const auto& [driven, values] : m_entries)
        if (driven == &rect)
            all |= values;
    return all;
}

} // namespace engine
