#include "client/backend_kit/JSONNodeExtension.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/data/Json.h"

namespace JSONNodeExtension {

namespace {

JSONNode ItemOf(const JSONNode& node, int index)
{
    return node.IsArray() ? node[index] : JSONNode();
}

std::string Describe(const JSONNode& node)
{
    return node.IsValid() ? node.ToJson().ToText() : "a missing node";
}

} // namespace

Vector2 GetVector2(const JSONNode& node)
{
    return {ItemOf(node, 0).GetFloat(), ItemOf(node, 1).GetFloat()};
}

Vector3 GetVector3(const JSONNode& node)
{
    return {ItemOf(node, 0).GetFloat(), ItemOf(node, 1).GetFloat(), ItemOf(node, 2).GetFloat()};
}

Vector4 GetVector4(const JSONNode& node)
{
    if (!node.IsArray())
        return {};
    const auto [x, y, z] = GetVector3(node);
    return {x, y, z, node.GetChildCount() == 4 ? node[3].GetFloat() : 1};
}

std::array<int, 2> GetVector2Int(const JSONNode& node)
{
    return {ItemOf(node, 0).GetInt(), ItemOf(node, 1).GetInt()};
}

std::array<int, 3> GetVector3Int(const JSONNode& node)
{
    return {ItemOf(node, 0).GetInt(), ItemOf(node, 1).GetInt(), ItemOf(node, 2).GetInt()};
}

Color GetColor(const JSONNode& node)
{
    if (node.IsArray()) {
        const auto [r, g, b, a] = GetVector4(node);
        return {r, g, b, a};
    }
    if (node.IsString())
        return Color::TryParse(node.GetString()).value_or(Colors::kWhite);
    Log::Error("Color Type not supported: " + Describe(node));
    return Colors::kWhite;
}

TimeSpan GetTimeSpan(const JSONNode& node)
{
    return TimeSpan::FromSeconds(static_cast<double>(node.GetLong()));
}

DateTime GetDateTime(const JSONNode& node)
{
    return DateTime::UnixEpoch() + GetTimeSpan(node);
}

char32_t GetFirstCharacter(const JSONNode& node)
{
    const std::u32string text = ToCodePoints(node.GetString());
    if (text.empty())
        throw FormatError("Expected a character, got " + Describe(node));
    return text.front();
}

std::vector<JSONNode> Values(const JSONNode& node)
{
    std::vector<JSONNode> children;
    if (node.IsArray())
        for (int64_t i = 0, count = node.GetChildCount(); i < count; ++i)
            children.push_back(node[i]);
    else if (node.IsObject())
        for (const std::string& key : node.GetKeys())
            children.push_back(node[key]);
    return children;
}

Keys GetKeysClean(const JSONNode& node, const Keys& ignoreKeys)
{
    OrderedSet<std::string> clean;
    for (const std::string& key : node.GetKeys())
        if (!key.empty() && !key.starts_with('_') && std::ranges::count(ignoreKeys, key) == 0)
            clean.Add(key);
    return {clean.begin(), clean.end()};
}

} // namespace JSONNodeExtension
