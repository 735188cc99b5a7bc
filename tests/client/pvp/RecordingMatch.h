#pragma once

#include "client/match/engine/phases/MatchManager.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"

// A match that only notes the opponent's moves.
struct RecordingMatch : MatchManager {
    bool HandleRemoteAttackerReadyForTurn() override { return Note("ready"); }
    bool HandleRemoteAsyncSwing() override { return Note("early swing"); }
    bool HandleRemoteActivateBoost() override { return Note("boost"); }
    void HandleRemoteBoostPhaseEnd() override { Note("boost phase end"); }

    bool HandleRemotePitchSelection(const Pvp::Net::SelectPitchArgs& args) override
    {
        return Note(Format("pitch {0}", args.PitchIndex));
    }

    bool HandleRemoteSwingResults(const Pvp::Net::SwingResultsArgs& args) override
    {
        swing = args;
        return Note("swing");
    }

    void HandleRemoteEmote(const std::string& emoteKey) override
    {
        if (emoteKey != "wave")
            throw LookupError(emoteKey);
        Note(emoteKey);
    }

    // It has no field.
    void OnWake() override {}
    void OnUpdate() override {}
    void OnDisable() override {}
    void OnDestroy() override {}

    bool Note(std::string move)
    {
        moves.push_back(std::move(move));
        return isAwaiting;
    }

    std::vector<std::string> moves;
    Pvp::Net::SwingResultsArgs swing;
    bool isAwaiting = true;
};
