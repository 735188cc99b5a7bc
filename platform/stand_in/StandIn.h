#pragma once

#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

namespace platform {

// What the local services share: they write each call to the journal, and a test can say how a request ends.
class StandIn : public engine::Tracked {
public:
    enum class Outcome { Succeeded, Refused, Never };

    struct Reply {
        Outcome outcome = Outcome::Succeeded;
        // 0 is inside the call.
        int frames = 1;
    };

    // For one call of the operation, which is named as in the journal.
    void SetNextReply(const std::string& operation, Reply reply) { m_nextReplies.Set(operation, reply); }

protected:
    using Arguments = engine::Json::Object;
    using Answer = std::function<void(bool succeeded)>;

    explicit StandIn(std::string service)
        : m_service(std::move(service))
    {}

    void Note(std::string_view operation, Arguments = {}) const;
    // Notes the call and answers it as a test has asked, or else as usual.
    void Request(const std::string& operation, Arguments, Reply usual, Answer);
    // Nothing comes once this service has been replaced.
    void After(int frames, std::function<void()>);

    // The player's account at this service. It is made up, and the same in every run on one data folder.
    std::string MadeUpUserId() const;
    // Both outlive the run.
    bool IsSignedIn() const;
    void SetSignedIn(bool);

private:
    std::string m_service;
    engine::OrderedMap<std::string, Reply> m_nextReplies;
};

} // namespace platform
