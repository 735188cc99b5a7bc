#pragma once

#include "client/Prelude.h"
#include "client/pvp/transport/PayloadTypes.h"
#include "engine/core/Component.h"

// Runs a match. So far it has only the operations through which a remote opponent's moves reach it.
class MatchManager : public Component {
public:
    // False when the match does not await that move. Virtual, so that the link can be tried without a field.
    virtual bool HandleRemoteAttackerReadyForTurn();
    virtual bool HandleRemotePitchSelection(const Pvp::Net::SelectPitchArgs&);
    virtual bool HandleRemoteAsyncSwing();
    virtual bool HandleRemoteSwingResults(const Pvp::Net::SwingResultsArgs&);
    virtual bool HandleRemoteActivateBoost();
    virtual void HandleRemoteBoostPhaseEnd();
    // Has the HUD's emote panel present it for player 1. Throws a LookupError for a key that is unknown.
    virtual void HandleRemoteEmote(const std::string& emoteKey);
};
