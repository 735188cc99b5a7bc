#pragma once

#include "client/Prelude.h"
#include "client/spare/VTLeaderboard.h"

class GlobalLeaderboardPlayerInfo final : public PlayerInfo {
public:
    GlobalLeaderboardPlayerInfo() = default;
    explicit GlobalLeaderboardPlayerInfo(const JSONNode& node) { Replace(node); }

    std::unique_ptr<PlayerInfo> Clone() const override { return std::make_unique<GlobalLeaderboardPlayerInfo>(*this); }
    std::string GetName() const override { return m_name; }
    int64_t GetTrophies() const { return m_trophies; }
    const std::string& GetJoinDate() const { return m_joinDate; }
    int GetWinStreak() const { return m_winStreak; }

    void Load(const JSONNode&) override;

private:
    std::string m_name;
    int64_t m_trophies = 0;
    std::string m_joinDate;
    int m_winStreak = 0;
};

class GlobalLeaderboardEntry : public VTLeaderboardEntry {
public:
    GlobalLeaderboardEntry() = default;
    GlobalLeaderboardEntry(std::string id, float score, int rank, const GlobalLeaderboardPlayerInfo&);
    explicit GlobalLeaderboardEntry(const JSONNode&);
};

// The board of all players.
class GlobalLeaderboard : public VTLeaderboard<GlobalLeaderboardEntry> {
public:
    static constexpr int64_t ttl = 15;

    using VTLeaderboard::VTLeaderboard;

    bool IsStale(int64_t currentTime) const override { return currentTime - m_lastUpdateTimestamp > ttl; }
};
