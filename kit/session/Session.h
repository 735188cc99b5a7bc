#pragma once

#include "kit/core/Rule.h"
#include "kit/live/LiveService.h"
#include "kit/session/Account.h"
#include "kit/session/Client.h"

#include <functional>

namespace kit {

// All that the kit holds between being started and being destroyed. It finds the rule for a call, runs it as all or
// nothing, and answers requests a frame later.
class Session {
public:
    struct Settings {
        std::filesystem::path tuningFolder;
        std::filesystem::path saveFolder;
        bool isDevelopment = false;
    };

    struct Outcome {
        enum { Done, Refused, Failed } status = Done;
        Value answer;
        // Why it was refused or failed.
        std::string reason;
    };

    using Work = std::function<Value(Game&)>;
    using Completion = std::function<void(const Outcome&)>;

    // What holds a post back.
    struct Posting {
        bool isPaused = false;
        bool isNetworkPaused = false;
        bool isBlocked = false;
        // The kind of error that a cheat ordered for the next post.
        std::string nextError;
    };

    Session(Settings, const QSDKCallbackTable*);

    Value CallFunction(Text name, std::span<const Value> arguments);
    Value CallMethod(const Value& object, Text name, std::span<const Value> arguments);
    // Saves what the work changed, or undoes it and tells the client why.
    Outcome Attempt(Text name, const Work&);

    // On the next frame the work is attempted, and the completion is called whatever came of it. No work is a failure.
    void Defer(Text name, Work, Completion);
    // A completion that answers the client's request object, with this error text if all went well.
    Completion AnswerTo(std::optional<int64_t> request, Text goodText);
    // They fail on the next frame, without their work.
    void CancelRequests();
    void Update();

    void LoadTuning();
    // Null for an unknown root.
    SharedJson TuningRoot(Text name) const;
    Game CurrentGame();

    const Settings settings;
    Client client;
    Clock clock;
    Account account;
    Posting posting;
    LiveService live;
    std::string language;
    std::string pushToken;

private:
    struct Deferred {
        std::string name;
        Work work;
        Completion complete;
    };

    Outcome Attempt(const Rule&, std::span<const Value> arguments);
    Value Run(const Rule&, std::span<const Value> arguments);
    void StartRequest(const Rule&, std::span<const Value> arguments);
    Value Poll(const Rule&, std::span<const Value> arguments);
    void SendDueBroadcasts();
    void SyncOrWarn();
    void ReportFailure(Text name, const std::exception&) const;

    std::shared_ptr<Document> m_tuningDocument = std::make_shared<Document>("tuning", json::object());
    Node m_tuning{m_tuningDocument};
    std::vector<Deferred> m_deferred;
    // The time of each one that is to come.
    std::map<std::string, int64_t> m_broadcasts;
};

} // namespace kit
