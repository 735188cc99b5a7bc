#pragma once

#include "client/match/engine/abilities/AbilityData.h"

#include <string>
#include <vector>

struct BoostData {
    std::string ID;
    // Both are terms.
    std::string TitleLoc;
    std::string DescLoc;
    // Its icon is the boost's.
    Ref<AbilityData> Ability;
};
BOOST_DESCRIBE_STRUCT(BoostData, (), (ID, TitleLoc, DescLoc, Ability))

// What each boost is called and does: Tuning::boostTuning(). Its role and price belong to the rules.
class BoostTuning : public Asset {
public:
    // Null for an unknown id. Of two entries with one id, the later.
    const BoostData* TryGetValue(std::string_view id) const
    {
        const auto boost = std::ranges::find(Boosts.rbegin(), Boosts.rend(), id, &BoostData::ID);
        return boost == Boosts.rend() ? nullptr : &*boost;
    }

    // The frames of the icons.
    Ref<Sprite> OffensiveBoarderIcon;
    Ref<Sprite> DefensiveBoarderIcon;
    std::vector<BoostData> Boosts;

private:
    BOOST_DESCRIBE_CLASS(BoostTuning, (Asset), (OffensiveBoarderIcon, DefensiveBoarderIcon, Boosts), (), ())
};
