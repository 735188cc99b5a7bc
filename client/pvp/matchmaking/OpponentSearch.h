#pragma once

#include "client/Prelude.h"
#include "client/pvp/matchmaking/Prematch.h"
#include "engine/data/Json.h"

// One search for an opponent. It goes from wait to wait towards a live one, and whatever fails on the way ends in a
// bot. An answer counts only during its own wait.
class OpponentSearch : public Tracked {
public:
    // In the order in which they come, which is asked for: a request is withdrawn from Request on, and the ends are
    // last.
    enum class Step {
        Internet,
        Backend,
        PvpSwitch,
        Service,
        Request,
        Pairing,
        Relay,
        Peer,
        Profile,
        // The ends.
        OpponentFound,
        FallbackToBot,
        Offline,
        Cancelled,
    };

    // In seconds.
    struct Budgets {
        // Shared by the waits from Backend to Request.
        float setupTime = 0;
        // The least that a versus search lasts.
        float timeToBotFallback = 0;
        // What Pairing may take beyond that.
        float vireoMatchmakeTimeIncr = 0;
    };

    OpponentSearch(Prematch::Terms, Budgets);

    // Once a frame.
    void Update();
    // At any step, also after an opponent was found: neither the service nor a peer is left waiting for the player.
    void Cancel();

    Step CurrentStep() const { return m_step; }
    bool HasAskedBackend() const { return m_hasAskedBackend; }
    // A live opponent has been named.
    bool HasOpponent() const { return m_remoteMatchPlayer.has_value(); }
    // For a player who has named a match service, a term that says whether a friend can still come. It takes the
    // service's address.
    const std::string& NewsOfFriend() const { return m_newsOfFriend; }
    // A bot is held back until the search has lasted long enough.
    bool IsOver() const;
    // After OpponentFound or FallbackToBot.
    void FillPreMatchData() const;

private:
    void OnInternetChecked(bool isOnline);
    void MakeNewcomersBot();
    void OnMatchmake(bool success, const Json& answer);
    void OnPvpQueried(bool usePVP, bool useVireo);
    void OnVireoConnected();
    void RequestOpponent();

    bool IsAskingVireo() const { return m_step == Step::Request || m_step == Step::Pairing; }
    void OnMatching(int adjustedScore);
    void OnOpponent(const std::string& matchId, int streamId, int ourId, int seed, const std::string& oppTeamId,
                    const std::string& oppData);
    void OnInstance(const std::string& host, int port);
    void OnVireoError(const std::string& error);

    void ConnectIfPaired();
    void WatchRelay();
    void OnProfile(bool success, const Json& answer);

    void FallBack(std::string_view warning = {});
    void End(Step);

    const Prematch::Terms m_terms;
    const float m_vireoMatchmakeTimeIncr;
    float m_setupTimeLeft;
    float m_timeToBotFallback;
    float m_pairingTimeLeft = 0;
    float m_relayTimeLeft = 0;

    Step m_step = Step::Internet;
    bool m_hasAskedBackend = false;
    bool m_hasInstance = false;
    std::string m_newsOfFriend;
    std::optional<GameServer::MatchPlayer> m_remoteMatchPlayer;
};
