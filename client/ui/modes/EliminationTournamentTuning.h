#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

// The look of the knockout tournaments: Tuning::eliminationTournament(). So far only what the hub's tiles read.
class EliminationTournamentTuning : public Asset {
public:
    // Terms whose texts name sprites.
    struct MetaData {
        std::string EventBanner;
        std::string EventHubButton;
        std::vector<std::string> RewardDisplayImagesLoc;

        BOOST_DESCRIBE_CLASS(MetaData, (), (EventBanner, EventHubButton, RewardDisplayImagesLoc), (), ())
    };

    struct EliminationTournamentInfo {
        std::string Id;
        MetaData DisplayData;

        BOOST_DESCRIBE_CLASS(EliminationTournamentInfo, (), (Id, DisplayData), (), ())
    };

    void OnLoaded() override;

    // Throws vtKeyNotFoundException for an unknown key.
    const EliminationTournamentInfo& GetVisual(std::string_view key) const { return ById.At(key); }

    std::vector<EliminationTournamentInfo> Visuals;
    vtDictionary<std::string, EliminationTournamentInfo> ById;

    BOOST_DESCRIBE_CLASS(EliminationTournamentTuning, (Asset), (Visuals), (), ())
};
