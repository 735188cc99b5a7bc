#pragma once

#include "engine/data/Json.h"
#include "engine/math/Color.h"

#include <string_view>

// The one place of colours, fonts and sizes of type: the file "Theme.json" of the resources.
//
//     {"colors": {"sun": "#FFC629", "shadow": "@ink 25%"},
//      "looks": {"Label": {"Text": {"style": {"size": 36}}},
//                "Warning": {"look": "Label", "Text": {"color": "@sun"}}}}
//
// A look holds keys of one object of a template (Templates.h): its components, its place, and the looks it builds on.
namespace engine::Theme {

// "@sun", "@sun 40%" with that share of its alpha, or a colour written out. Throws for any other text.
Color ColorOf(std::string_view);
// 0.4 for "sun 40%", and 1 for a name alone.
float ShareIn(std::string_view color);
// Throws for an unknown one.
const Json& Look(std::string_view name);

} // namespace engine::Theme
