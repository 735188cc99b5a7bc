#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

class BoostsStateData;
struct BatStateData;
struct CardsStateData;
struct CosmeticsStateData;
struct CurrencyData;
struct EmotesStateData;
struct EquipmentStateData;
struct MatchInputStateData;
struct MatchResultStateData;
struct SeasonPassStateData;
struct SocialStateData;
struct TrophyStateData;
struct TuningData;
struct UserData;

// What the documents of the player and of an opponent have in common. A section is missing until it is read or made,
// and whoever reads one includes its header.
struct BaseGameStateData {
    static constexpr int DocVersion = 6;

    int Version = DocVersion;
    Section<SocialStateData> Social;
    Section<UserData> User;
    Section<CardsStateData> Cards;
    Section<TrophyStateData> Trophies;
    Section<CurrencyData> Currency;
    Section<BatStateData> Bats;
    Section<MatchInputStateData> MatchInput;
    Section<MatchResultStateData> MatchResult;
    Section<SeasonPassStateData> SeasonPass;
    Section<EmotesStateData> Emotes;
    Section<CosmeticsStateData> Cosmetics;
    Section<EquipmentStateData> Equipment;
    Section<BoostsStateData> Boosts;

protected:
    // Makes every missing section but MatchInput, and repairs the others.
    void CompleteSections(const TuningData&);

    template<class Record>
    static Record& Ensure(Section<Record>& section)
    {
        if (section)
            return *section;
        if constexpr (requires { Record::Create(); })
            return *(section = std::make_shared<Record>(Record::Create()));
        else
            return *(section = std::make_shared<Record>());
    }
};
BOOST_DESCRIBE_STRUCT(BaseGameStateData, (),
                      (Version, Social, User, Cards, Trophies, Currency, Bats, MatchInput, MatchResult, SeasonPass,
                       Emotes, Cosmetics, Equipment, Boosts))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::BaseGameStateData>();
