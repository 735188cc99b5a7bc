/*
 * Holds a player's card collection as plain data: the owned cards, the decks, the batting orders
 * and the upgrade progress. A missing section is made through Create, which differs from a default
 * record only in its decks.
 */
#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

struct CardsStateData {
    struct Card {
        std::string CardId;
        int Duplicates = 0;
        int Level = 1;
        int PlayCount = 0;
        int Viewed = 0;
    };

    struct ProgressState {
        struct Progress {
            int NextLevelTarget = 0;
            int Level = 0;
        };

        // Its level is the team's.
        Progress XP;
    };

    std::vector<int> BattingOrder;
    vtDictionary<std::string, Card> Owned;
    // Card ids.
    std::vector<std::vector<std::string>> Decks;
    std::vector<std::string> ActiveBattingOrder;
    std::string LastViewedNewCard;
    int ActiveDeck = 0;
    ProgressState CardUpgradeProgress;

    static CardsStateData Create()
    {
        CardsStateData cards;
        // Makes Decks[0] and Decks[1] exist before a card is placed; a default record has no decks
        // at all.
        cards.Decks.resize(2);
        return cards;
    }
};
// The nested records need descriptions of their own, because the outer one names only its direct
// members.
BOOST_DESCRIBE_STRUCT(CardsStateData::Card, (), (CardId, Duplicates, Level, PlayCount, Viewed))
BOOST_DESCRIBE_STRUCT(CardsStateData::ProgressState::Progress, (), (NextLevelTarget, Level))
BOOST_DESCRIBE_STRUCT(CardsStateData::ProgressState, (), (XP))
BOOST_DESCRIBE_STRUCT(CardsStateData, (),
                      (BattingOrder, Owned, Decks, ActiveBattingOrder, LastViewedNewCard, ActiveDeck,
                       CardUpgradeProgress))

} // namespace GameServer
