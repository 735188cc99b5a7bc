#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

// The look of the bat tournaments: Tuning::batTournament().
class BatTournamentTuning : public Asset {
public:
    struct BatTournamentInfo {
        std::string Id;
        // Terms whose texts name sprites.
        std::string eventBanner;
        std::string eventIcon_Mini;

        BOOST_DESCRIBE_CLASS(BatTournamentInfo, (), (Id, eventBanner, eventIcon_Mini), (), ())
    };

    void OnLoaded() override;

    // Throws vtKeyNotFoundException for an unknown key.
    const BatTournamentInfo& GetVisual(std::string_view key) const { return ById.At(key); }

    std::vector<BatTournamentInfo> Visuals;
    vtDictionary<std::string, BatTournamentInfo> ById;

    BOOST_DESCRIBE_CLASS(BatTournamentTuning, (Asset), (Visuals), (), ())
};
