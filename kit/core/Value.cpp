#include "kit/core/Value.h"

namespace kit {

Value JsonAnswer(json::value value)
{
    return JsonValue{std::make_shared<const json::value>(std::move(value))};
}

Value Plain(const Node& node)
{
    const json::value& value = node.Json();
    if (value.is_null())
        return {};
    if (value.is_structured())
        return JsonAnswer(value);
    if (value.is_string())
        return node.Text();
    if (value.is_double())
        return node.Number();
    return node.Int();
}

} // namespace kit
