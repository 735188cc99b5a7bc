/*
 * Brings a state document to the point where its sections can be read without a null check,
 * MatchInput excepted. The section headers are included here because making a record needs its
 * full type.
 */
#include "client/rules/core/state/BaseGameStateData.h"

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/state/BatStateData.h"
#include "client/rules/core/state/BoostsStateData.h"
#include "client/rules/core/state/CardsStateData.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/MatchInputStateData.h"
#include "client/rules/core/state/MatchResultStateData.h"
#include "client/rules/core/state/SeasonPassStateData.h"
#include "client/rules/core/state/SocialStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"

namespace GameServer {

void BaseGameStateData::CompleteSections(const TuningData& tuning)
{
    // Handled apart from Ensure, because Create is called here on the new object, while Ensure
    // looks for one that returns a record.
    if (!Currency) {
        Currency = std::make_shared<CurrencyData>();
        Currency->Create();
    }
    Ensure(Social);
    // The repair runs on each call, for a section just made as for one that was read.
    Ensure(User).FixUp();
    Ensure(Cards);
    Ensure(Trophies).Init(tuning);
    Ensure(Bats);
    Ensure(MatchResult).allTimeRecords.Fixup();
    Ensure(SeasonPass);
    Ensure(Emotes);
    Ensure(Cosmetics);
    Ensure(Equipment);
    Ensure(Boosts);
}

} // namespace GameServer

// The instantiation that the extern declaration in the header relies on.
template const engine::Type& engine::TypeOf<GameServer::BaseGameStateData>();
