#pragma once

#include "client/Prelude.h"
#include "client/rules/core/TuningFacade.h"
#include "client/rules/core/state/ModuleAnswers.h"

namespace GameServer {

// What either side of a match can send.
class IEmotesFunctions {
public:
    virtual ~IEmotesFunctions() = default;

    virtual std::vector<std::string> GetActiveEmotes() const = 0;
};

class EmotesFunctions final : public TuningFacade<EmotesFunctions>, public IEmotesFunctions {
public:
    using TuningFacade::TuningFacade;

    std::optional<EmoteData> GetEmote(std::string_view emoteId) const;
    // The seconds to wait after sending one.
    double GetEmoteCooldown() const;

    std::vector<std::string> GetOwnedEmotes() const;
    std::vector<std::string> GetActiveEmotes() const override;
    std::vector<std::string> GetNewEmotes() const;
    int GetNewEmotesCount() const { return static_cast<int>(GetNewEmotes().size()); }
};

} // namespace GameServer
