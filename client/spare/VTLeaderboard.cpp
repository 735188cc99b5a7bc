#include "client/spare/VTLeaderboard.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"

#include <cmath>

bool PlayerInfo::Replace(const JSONNode& newNode)
{
    return TryLoadLeaderboardData(true, "newNode", [&] { Load(newNode); });
}

VTLeaderboardEntry::VTLeaderboardEntry(std::string id, float score, int rank)
    : m_id(std::move(id))
    , m_score(score)
    , m_rank(rank)
{}

VTLeaderboardEntry::VTLeaderboardEntry(const JSONNode& node)
{
    TryLoadLeaderboardData(node.IsValid(), "node", [&] { Load(node); });
}

bool VTLeaderboardEntry::Replace(const JSONNode& newNode)
{
    return TryLoadLeaderboardData(newNode.IsValid(), "newNode", [&] { Load(newNode); });
}

void VTLeaderboardEntry::Load(const JSONNode& node)
{
    if (!node.IsValid())
        throw FormatError("Parameter [node] is an invalid object.");
    for (const char* key : {"id", "score", "rank", "playerInfo"})
        if (!node.HasKey(key))
            throw FormatError("JSON node is missing data.");

    // A mantissa and a power of ten.
    const JSONNode score = node["score"];
    if (!score.IsValid())
        throw FormatError("Child JSON node [score] is an invalid object.");
    if (score.GetChildCount() != 2)
        throw FormatError("Child JSON node [score] is of the wrong format.");

    m_id = node["id"].GetString();
    m_score = score[0].GetFloat() * std::pow(10.0f, score[1].GetFloat());
    m_rank = node["rank"].GetInt();
    if (m_playerInfo)
        m_playerInfo->Replace(node["playerInfo"]);
}

std::string ConvertJSONNodeToString(const JSONNode& node)
{
    if (!node.IsValid())
        return "{}";
    if (node.IsNumber())
        return ToText(node.GetLong());
    if (node.IsString())
        return "'" + node.GetString() + "'";
    if (node.IsBool() || node.IsNull())
        return node.WriteJson();

    std::vector<std::string> children;
    if (node.IsArray()) {
        for (int64_t index = 0; index < node.GetChildCount(); ++index)
            children.push_back(ConvertJSONNodeToString(node[index]));
        return "[ " + Join(children, ", ") + " ]";
    }
    for (const std::string& key : node.GetKeys())
        children.push_back(Format("'{0}': {1}", key, ConvertJSONNodeToString(node[key])));
    return "{ " + Join(children, ", ") + " }";
}

bool TryLoadLeaderboardData(bool isUsable, std::string_view parameter, const std::function<void()>& load)
{
    try {
        if (!isUsable)
            throw FormatError(Format("Parameter [{0}] is an invalid object.", parameter));
        load();
        return true;
    } catch (const FormatError& error) {
        Log::Error(error.what());
        return false;
    }
}
