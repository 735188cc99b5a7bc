#pragma once

#include "client/Prelude.h"

#include <optional>
#include <string>
#include <vector>

// What the rules say of the bank that an offer sells.
struct BankData {
    struct MilestoneData {
        // Its place on the bar. At 0 it has no marker.
        int Percent = 0;
        int Multiplier = 0;
        int Value = 0;
    };

    static BankData Of(const std::string& offerId);
    // Of the bank that is open, or the empty text.
    static std::string ActiveOfferId();

    bool IsFull() const { return Max > 0 && Balance == Max; }
    // Null beyond the list.
    const MilestoneData* Milestone(int index) const;

    int Balance = 0;
    int Max = 0;
    int OfferIndex = 0;
    bool Purchaseable = false;
    int ActiveMilestone = 0;
    std::vector<MilestoneData> Milestones;
};
