#include "client/spare/GlobalLeaderboard.h"

#include "engine/base/Log.h"

void GlobalLeaderboardPlayerInfo::Load(const JSONNode& node)
{
    if (!node.IsValid())
        throw FormatError("Parameter node is invalid.");
    for (const char* key : {"Name", "Trophies", "PlayerAge", "Stats"})
        if (!node.HasKey(key))
            throw FormatError("JSON node is missing data.");

    const JSONNode stats = node["Stats"];
    if (!stats.IsObject())
        throw FormatError("Child JSON node [Stats] is an invalid object.");
    if (!stats.HasKey("WinStreak"))
        throw FormatError("Child JSON node [Stats] is missing data.");

    m_name = node["Name"].GetString();
    m_trophies = node["Trophies"].GetLong();
    m_joinDate = node["PlayerAge"].GetString();
    m_winStreak = stats["WinStreak"].GetInt();
}

GlobalLeaderboardEntry::GlobalLeaderboardEntry(std::string id, float score, int rank,
                                               const GlobalLeaderboardPlayerInfo& player)
    : VTLeaderboardEntry(std::move(id), score, rank)
{
    m_playerInfo = player.Clone();
}

GlobalLeaderboardEntry::GlobalLeaderboardEntry(const JSONNode& node)
{
    m_playerInfo = std::make_unique<GlobalLeaderboardPlayerInfo>();
    if (node.IsValid())
        Replace(node);
    else
        Log::Error("Parameter [node] is invalid.");
}
