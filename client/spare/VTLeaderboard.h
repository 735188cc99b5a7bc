#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <functional>
#include <memory>

// In all of these, Load throws a FormatError for invalid data. Replace and the constructors log it.

// Who stands behind an entry.
class PlayerInfo {
public:
    virtual ~PlayerInfo() = default;

    virtual std::unique_ptr<PlayerInfo> Clone() const = 0;
    virtual std::string GetName() const = 0;
    bool Replace(const JSONNode& newNode);
    virtual void Load(const JSONNode&) = 0;
};

class VTLeaderboardEntry {
public:
    VTLeaderboardEntry() = default;
    VTLeaderboardEntry(std::string id, float score, int rank);
    explicit VTLeaderboardEntry(const JSONNode&);

    const std::string& GetId() const { return m_id; }
    float GetScore() const { return m_score; }
    int GetRank() const { return m_rank; }
    // Null unless a derived entry has made one.
    const PlayerInfo* GetPlayerInfo() const { return m_playerInfo.get(); }
    std::string GetName() const { return m_playerInfo ? m_playerInfo->GetName() : ""; }

    bool Replace(const JSONNode& newNode);
    void Load(const JSONNode&);

protected:
    std::unique_ptr<PlayerInfo> m_playerInfo;

private:
    std::string m_id;
    float m_score = 0;
    int m_rank = 0;
};

// On one line, for messages: { 'a': [ 1, 'x', null, true ] }
std::string ConvertJSONNodeToString(const JSONNode&);
// False, after logging why, when the node is not usable or the load finds invalid data.
bool TryLoadLeaderboardData(bool isUsable, std::string_view parameter, const std::function<void()>& load);

// One page of a leaderboard, in the order in which the backend sent it. What is looked for is null when it is absent.
template<std::derived_from<VTLeaderboardEntry> T>
class VTLeaderboard {
public:
    VTLeaderboard() = default;
    virtual ~VTLeaderboard() = default;

    explicit VTLeaderboard(const JSONNode& list)
    {
        TryLoadLeaderboardData(list.IsValid(), "list", [&] { Load(list); });
    }

    const std::vector<T>& SortedEntries() const { return m_sortedEntries; }

    // A failure leaves the board empty, and its time as it was.
    bool Replace(const JSONNode& newList, int64_t timestamp)
    {
        m_sortedEntries.clear();
        return TryLoadLeaderboardData(newList.IsArray(), "newList", [&] {
            Load(newList);
            UpdateTimestamp(timestamp);
        });
    }

    void UpdateTimestamp(int64_t timestamp) { m_lastUpdateTimestamp = timestamp; }
    virtual bool IsStale(int64_t /*currentTime*/) const { return true; }

    const T* GetEntryByIndex(int index) const
    {
        return index >= 0 && index < std::ssize(m_sortedEntries) ? &m_sortedEntries[index] : nullptr;
    }

    const T* FindEntryByRank(int rank) const { return Find(rank, &T::GetRank); }
    const T* FindEntryById(std::string_view id) const { return Find(id, &T::GetId); }
    const T* FindEntryByName(std::string_view name) const { return Find(name, &T::GetName); }

    // Appends.
    void Load(const JSONNode& list)
    {
        if (!list.IsValid())
            throw FormatError("Parameter [node] is an invalid object.");
        for (int64_t index = 0; index < list.GetChildCount(); ++index) {
            try {
                m_sortedEntries.emplace_back(list[index]);
            } catch (const FormatError&) {
                m_sortedEntries.clear();
                throw FormatError(Format("JSON node at index [{0}] is missing data: {1}", index,
                                         ConvertJSONNodeToString(list[index])));
            }
        }
    }

protected:
    int64_t m_lastUpdateTimestamp = -1;

private:
    const T* Find(const auto& value, auto getter) const
    {
        const auto entry =
            std::ranges::find_if(m_sortedEntries, [&](const T& each) { return (each.*getter)() == value; });
        return entry == m_sortedEntries.end() ? nullptr : &*entry;
    }

    std::vector<T> m_sortedEntries;
};
