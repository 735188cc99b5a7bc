/*
 * Holds two plain records, one that counts cards by type and rarity and one that counts equipment
 * by id, and describes them to Boost.Describe. A default record promises nothing: its totals are 0
 * and its list is empty.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"

// What a crate is sure to hold.
namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(CrateCardType, Player, Equipment)

struct GuaranteedCards {
    struct Card {
        CrateCardType CardType = CrateCardType::Player;
        int Count = 0;
        int Rarity = 0;
    };

    int TotalCards = 0;
    int TotalEquipmentCards = 0;
    std::vector<Card> Cards;
};
// A field added to a struct must be added to its list here too, or code that walks the described
// members passes over it.
BOOST_DESCRIBE_STRUCT(GuaranteedCards::Card, (), (CardType, Count, Rarity))
BOOST_DESCRIBE_STRUCT(GuaranteedCards, (), (TotalCards, TotalEquipmentCards, Cards))

struct GuaranteedEquipments {
    struct Equipment {
        std::string EquipmentID;
        int Count = 0;
    };

    std::vector<Equipment> Equipments;
};
BOOST_DESCRIBE_STRUCT(GuaranteedEquipments::Equipment, (), (EquipmentID, Count))
BOOST_DESCRIBE_STRUCT(GuaranteedEquipments, (), (Equipments))

} // namespace GameServer
