#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"

namespace GameServer {

struct MatchRecord;

// The trophies of either side of a match.
class ITrophyFunctions {
public:
    virtual ~ITrophyFunctions() = default;

    virtual int64_t GetTrophyCount() const = 0;
    virtual std::vector<int64_t> GetTrophyProgressByWorld() const = 0;
};

// The player's trophies and the worlds that they open. Where no count is given, the highest ever held decides, so lost
// matches close no world. An index that is no world's raises a LookupError.
class TrophyFunctions final : public TuningFacade<TrophyFunctions>, public ITrophyFunctions {
public:
    using TuningFacade::TuningFacade;

    int64_t GetTrophyCount() const override;
    std::vector<int64_t> GetTrophyProgressByWorld() const override;
    int64_t GetMaxTrophyCount() const;

    // The last world before the first that is locked, and at least world 0.
    int GetWorldIndex(int64_t trophyCount) const;
    int GetCurrentWorldIndex() const;
    int GetMaxWorldIndex() const;
    // The highest world whose unlock the player has claimed.
    int GetHighestStadiumUnlocked() const;

    // An index past the last world reads the last.
    int GetWorldUnlockThreshold(int worldIndex) const;
    // Negative while the world is locked.
    int64_t GetTrophyDeltaRequired(int worldIndex, int64_t trophyCount) const;
    int64_t GetTrophyDeltaRequired(int worldIndex) const;
    bool IsWorldLocked(int worldIndex, int64_t trophyCount) const;
    bool IsWorldLocked(int worldIndex) const;
    bool IsCardLocked(std::string_view cardId) const;
    static bool IsCardLocked(std::string_view cardId, std::shared_ptr<const TuningData> cardTuning);

    // The key of one of the world's bots. It takes no draw from the rules' generator.
    std::string GetRandomBotData(int worldId) const;
    int GetSalaryCap() const;
    int GetSalaryCap(int level) const;
    int ComputeTrophiesForRecord(const MatchRecord& botRecord) const;
};

} // namespace GameServer
