/*
 * Describes each polled document: which kit function to call, with which parameters, how often,
 * and where the result goes. The shared template reads the document, keeps it for listeners and
 * passes it to Set, which most types override to publish it as the Instance the rules use. Some
 * requests depend on static fields such as a filter or a search text, and RequestChanged compares
 * these with the values last noted. QSDKLocalCache drives all of it through the common base and
 * never sees the document types.
 */
#include "client/session/QSDKLocalCacheContainer.h"

#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/core/state/ClanLeaderboardStateData.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/core/state/SearchClanStateData.h"

using namespace GameServer;

namespace {

// Negative, so that polling never finds it due. Such a document is fetched only when its request
// changes or a refresh is asked for.
constexpr float kNever = -1;
constexpr float kUsualInterval = 120;
// A disabled document is still asked for, only less often. That is how the client notices when the
// backend serves it again.
constexpr float kIntervalWhileDisabled = 900;

// T must be readable by ReadPolledDocument. One object holds one document and is replaced at each
// boot.
template<class T>
class QSDKLocalCacheContainer : public IQSDKLocalDataInstanceBase {
public:
    const std::type_info& DataType() const final { return typeid(T); }
    float UpdateInterval() const override { return kUsualInterval; }

    void SetEnabled(bool enabled) final
    {
        // Does nothing for a document type without a static Enabled flag, so such types keep their
        // interval.
        if constexpr (requires { T::Enabled; })
            T::Enabled = enabled;
    }

    // Replaces the old document even when the new one is null, and only then lets the type publish
    // it.
    void Take(const Param& result, bool isFirstCall) final
    {
        m_data = ReadPolledDocument<T>(result);
        Set(m_data, isFirstCall);
    }

    // Clears only the copy for listeners. Set is not called, so a published Instance stays.
    void Forget() final { m_data = nullptr; }

    void Tell(const AnyCallback& listener) const final
    {
        // A copy, since the listener may ask for the next document.
        QSDKLocalCachedDataRefreshCallback<T>::Call(listener, std::shared_ptr(m_data));
    }

protected:
    // Takes the document to where the rules look for it.
    virtual void Set(const std::shared_ptr<T>&, bool /*isFirstCall*/) {}

private:
    std::shared_ptr<T> m_data;
};

struct ClubStateCache : QSDKLocalCacheContainer<ClubStateData> {
    // Read afresh at every poll, so a change of Enabled takes effect at once: 90 while enabled,
    // 900 otherwise.
    float UpdateInterval() const override { return ClubStateData::Enabled ? 90 : kIntervalWhileDisabled; }
    PolledCall Request() const override { return {"GetClanState", {""}}; }

    // A null from the kit's first result keeps the old Instance, while a null after the backend's
    // answer clears it. Listeners are told of the null in both cases, as they get the stored
    // document and not Instance.
    void Set(const std::shared_ptr<ClubStateData>& data, bool isFirstCall) override
    {
        // Only the backend's answer shows that the player is in no club.
        if (data || !isFirstCall)
            ClubStateData::Instance = data;
    }
};

struct InboxStateCache : QSDKLocalCacheContainer<InboxStateData> {
    PolledCall Request() const override
    {
        return {"RetrieveInbox", {InboxStateData::DisplayFilter == InboxMessageStatus::Read}};
    }

    bool RequestChanged() override
    {
        // Compares and notes in one step. With Unread noted and the filter now Read, the first
        // call returns true and the next one false.
        return std::exchange(lastStatus, InboxStateData::DisplayFilter) != InboxStateData::DisplayFilter;
    }

    // Starts as Unread, so a filter that still has this value is no change.
    InboxMessageStatus lastStatus = InboxMessageStatus::Unread;
};

struct SearchClanStateCache : QSDKLocalCacheContainer<SearchClanStateData> {
    float UpdateInterval() const override { return kNever; }

    PolledCall Request() const override
    {
        // The search parameters travel as JSON text in a single argument.
        return {"SearchClans",
                {SearchClanStateData::searchString, WriteJson(SearchClanStateData::param, Dialect::Plain).ToText()}};
    }

    bool RequestChanged() override
    {
        // A change of either part makes a new search. Both are noted together, so the same search
        // is reported as changed only once.
        if (lastSearchedName == SearchClanStateData::searchString && lastSearchParam == SearchClanStateData::param)
            return false;
        lastSearchedName = SearchClanStateData::searchString;
        lastSearchParam = SearchClanStateData::param;
        return true;
    }

    std::string lastSearchedName;
    std::optional<SearchClanStateData::SearchParam> lastSearchParam;
};

// Has no Set of its own, so the document reaches listeners but is not published to the rules from
// here.
struct ClanLeaderboardStateCache : QSDKLocalCacheContainer<ClanLeaderboardStateData> {
    float UpdateInterval() const override { return kNever; }
    PolledCall Request() const override { return {"GetClubsLeagueLeaderboard"}; }
};

// The rules keep the last board when none comes.
template<class T>
struct BoardCache : QSDKLocalCacheContainer<T> {
    // Only Instance keeps the last board. The stored document does become null, and listeners are
    // told so.
    void Set(const std::shared_ptr<T>& data, bool /*isFirstCall*/) override
    {
        if (data)
            T::Instance = data;
    }
};

struct TeamLeaderboardStateCache : BoardCache<TeamLeaderboardStateData> {
    PolledCall Request() const override { return {"GetTeamsLeagueLeaderboard"}; }
};

struct GameModeLeaderboardStateCache : BoardCache<GameModeLeaderboardStateData> {
    PolledCall Request() const override { return {"GetGameModeLeaderboard"}; }
};

struct MetagameLeaderboardStateCache : BoardCache<MetagameLeaderboardStateData> {
    PolledCall Request() const override { return {"GetMetagameLeaderboard"}; }

    void Set(const std::shared_ptr<MetagameLeaderboardStateData>& data, bool isFirstCall) override
    {
        // The new board has to be in place before the teams are sorted. Without a new board there
        // is nothing to sort again.
        BoardCache::Set(data, isFirstCall);
        if (data)
            MetagameLeaderboardStateData::UpdateSortedTeams();
    }
};

struct ClanDonationsStateCache : QSDKLocalCacheContainer<ClanDonationsData> {
    float UpdateInterval() const override { return ClanDonationsData::Enabled ? 60 : kIntervalWhileDisabled; }
    PolledCall Request() const override { return {"GetClanDonationsState", {""}}; }

    // Unlike the club state, this takes every result as it is, so a null clears Instance even on
    // the kit's first result.
    void Set(const std::shared_ptr<ClanDonationsData>& data, bool /*isFirstCall*/) override
    {
        ClanDonationsData::Instance = data;
    }
};

// Makes one descriptor for each type argument, in the order given.
template<class... Descriptors>
std::vector<std::unique_ptr<IQSDKLocalDataInstanceBase>> Create()
{
    std::vector<std::unique_ptr<IQSDKLocalDataInstanceBase>> descriptors;
    (descriptors.push_back(std::make_unique<Descriptors>()), ...);
    return descriptors;
}

} // namespace

// Called at every boot. The number of types must not vary between calls, because open requests
// refer to caches by address. Each document type should appear once, since a lookup stops at the
// first match.
std::vector<std::unique_ptr<IQSDKLocalDataInstanceBase>> CreateCacheDescriptors()
{
    return Create<ClubStateCache, InboxStateCache, SearchClanStateCache, ClanLeaderboardStateCache,
                  TeamLeaderboardStateCache, GameModeLeaderboardStateCache, MetagameLeaderboardStateCache,
                  ClanDonationsStateCache>();
}
