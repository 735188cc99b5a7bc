#include "engine/assets/RectForm.h"

#include "engine/base/Error.h"
#include "engine/data/JsonMapping.h"

#include <algorithm>

namespace engine {

namespace {

constexpr std::string_view kKeys[] = {"at", "size", "inset", "offset", "pivot"};

struct Anchors {
    std::string_view name;
    Vector2 min;
    Vector2 max;
};

// clang-format off
constexpr Anchors kAnchors[] = {
    {"TopLeft", {0, 1}, {0, 1}},       {"Top", {0.5f, 1}, {0.5f, 1}},           {"TopRight", {1, 1}, {1, 1}},
    {"Left", {0, 0.5f}, {0, 0.5f}},    {"Center", {0.5f, 0.5f}, {0.5f, 0.5f}},  {"Right", {1, 0.5f}, {1, 0.5f}},
    {"BottomLeft", {0, 0}, {0, 0}},    {"Bottom", {0.5f, 0}, {0.5f, 0}},        {"BottomRight", {1, 0}, {1, 0}},
    {"TopAcross", {0, 1}, {1, 1}},     {"CenterAcross", {0, 0.5f}, {1, 0.5f}},  {"BottomAcross", {0, 0}, {1, 0}},
    {"LeftDown", {0, 0}, {0, 1}},      {"CenterDown", {0.5f, 0}, {0.5f, 1}},    {"RightDown", {1, 0}, {1, 1}},
    {"Fill", {0, 0}, {1, 1}},
};
// clang-format on

Vector2 ReadPair(const Json& json)
{
    if (!json.IsNumber())
        return ReadJson<Vector2>(json, Dialect::Authored);
    const auto both = static_cast<float>(json.AsNumber());
    return {both, both};
}

Anchors ReadAnchors(const Json& json)
{
    if (!json.IsText()) {
        const auto corners = ReadJson<Vector4>(json, Dialect::Authored);
        return {"", {corners.x, corners.y}, {corners.z, corners.w}};
    }
    const auto found = std::ranges::find(kAnchors, json.AsText(), &Anchors::name);
    if (found == std::end(kAnchors))
        throw FormatError("\"" + json.AsText() + "\" is no place in a rectangle.");
    return *found;
}

// Left, top, right, bottom.
Vector4 ReadInset(const Json& json)
{
    if (json.IsArray() && json.Items().size() == 4)
        return ReadJson<Vector4>(json, Dialect::Authored);
    const Vector2 both = ReadPair(json);
    return {both.x, both.y, both.x, both.y};
}

Json WriteAnchors(Vector2 min, Vector2 max)
{
    for (const Anchors& anchors : kAnchors)
        if (anchors.min == min && anchors.max == max)
            return anchors.name;
    return Json::Array{min.x, min.y, max.x, max.y};
}

// A rectangle that hangs at an edge grows away from it.
Vector2 UsualPivot(Vector2 anchorMin, Vector2 anchorMax)
{
    const auto along = [](float min, float max) { return min == max ? min : 0.5f; };
    return {along(anchorMin.x, anchorMax.x), along(anchorMin.y, anchorMax.y)};
}

} // namespace

bool RectForm::HasKey(std::string_view key)
{
    return std::ranges::count(kKeys, key) > 0;
}

bool RectForm::IsIn(const Json& object)
{
    return std::ranges::any_of(
        object.Members(), [](const Json::Member& member) { return HasKey(member.first) && !member.second.IsNull(); });
}

void RectForm::Read(std::string_view key, const Json& value)
{
    if (key == "at") {
        const Anchors anchors = ReadAnchors(value);
        m_anchorMin = anchors.min;
        m_anchorMax = anchors.max;
    } else if (key == "inset") {
        const Vector4 inset = ReadInset(value);
        m_insetMin = {inset.x, inset.w};
        m_insetMax = {inset.z, inset.y};
    } else if (key == "size") {
        m_size = ReadPair(value);
    } else if (key == "offset") {
        m_offset = ReadJson<Vector2>(value, Dialect::Authored);
    } else {
        m_pivot = ReadPair(value);
    }
}

RectTransform::Values RectForm::Values() const
{
    RectTransform::Values values{m_anchorMin, m_anchorMax, m_pivot.value_or(UsualPivot(m_anchorMin, m_anchorMax))};
    for (float Vector2::* const axis : {&Vector2::x, &Vector2::y}) {
        const float insets = m_insetMin.*axis + m_insetMax.*axis;
        const bool stretches = m_anchorMin.*axis != m_anchorMax.*axis;
        const float size = stretches ? -insets : m_size.*axis;
        const float lowerEdge = m_insetMin.*axis - (stretches ? 0 : m_anchorMin.*axis * (insets + size));
        values.sizeDelta.*axis = size;
        values.anchoredPosition.*axis = lowerEdge + values.pivot.*axis * size + m_offset.*axis;
    }
    return values;
}

Json RectForm::Write(const RectTransform::Values& values)
{
    const RectForm usual;
    RectForm form;
    for (float Vector2::* const axis : {&Vector2::x, &Vector2::y}) {
        const float size = values.sizeDelta.*axis;
        const float lowerEdge = values.anchoredPosition.*axis - values.pivot.*axis * size;
        if (values.anchorMin.*axis == values.anchorMax.*axis) {
            form.m_size.*axis = size;
            form.m_offset.*axis = lowerEdge + values.anchorMin.*axis * size;
        } else {
            form.m_insetMin.*axis = lowerEdge;
            form.m_insetMax.*axis = 0 - (lowerEdge + size);
        }
    }

    Json json = Json::Object{{"at", WriteAnchors(values.anchorMin, values.anchorMax)}};
    if (form.m_size != usual.m_size)
        json.Set("size", WriteJson(form.m_size, Dialect::Authored));
    if (form.m_insetMin != usual.m_insetMin || form.m_insetMax != usual.m_insetMax)
        json.Set("inset", Json::Array{form.m_insetMin.x, form.m_insetMax.y, form.m_insetMax.x, form.m_insetMin.y});
    if (form.m_offset != usual.m_offset)
        json.Set("offset", WriteJson(form.m_offset, Dialect::Authored));
    if (values.pivot != UsualPivot(values.anchorMin, values.anchorMax))
        json.Set("pivot", WriteJson(values.pivot, Dialect::Authored));
    return json;
}

} // namespace engine
