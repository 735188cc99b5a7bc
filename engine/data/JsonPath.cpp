#include "engine/data/JsonPath.h"

namespace engine {

std::string JsonPath::Locate(std::string_view fault) const
{
    std::string text;
    for (const Step& step : m_steps) {
        if (step.index != kNoIndex)
            text.append("[").append(std::to_string(step.index)).append("]");
        else
            text.append(text.empty() ? "" : ".").append(step.key);
    }
    return text.append(text.empty() ? "" : ": ").append(fault);
}

} // namespace engine
