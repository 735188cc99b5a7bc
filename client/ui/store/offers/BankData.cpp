/*
 * Asks the rules' bank manager for an offer's bank and copies the JSON answer into a plain struct.
 * The result is a snapshot, so it has to be fetched again after the balance changes.
 */
#include "client/ui/store/offers/BankData.h"

#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/Registry.h"

using namespace GameServer;

BankData BankData::Of(const std::string& offerId)
{
    const QSDK::JSONNode node = Registry::bank_manager.Call("get_client_data", offerId).GetJSONNode();
    BankData bank{.Balance = node["balance"].GetInt(),
                  .Max = node["max"].GetInt(),
                  .OfferIndex = node["offer_index"].GetInt(),
                  .Purchaseable = node["purchaseable"].ToBool(),
                  .ActiveMilestone = node["active_milestone"].GetInt(),
                  .Milestones = {}};
    // The order of the answer is kept, because ActiveMilestone is an index into this list.
    for (int64_t index = 0; index < node["milestones"].GetChildCount(); ++index) {
        const QSDK::JSONNode milestone = node["milestones"][index];
        bank.Milestones.push_back(
            {milestone["percent"].GetInt(), milestone["multiplier"].GetInt(), milestone["value"].GetInt()});
    }
    return bank;
}

std::string BankData::ActiveOfferId()
{
    const std::vector<std::string> active = Registry::bank_manager.Call("get_active").GetTexts();
    // If several banks are active, the first one counts.
    return active.empty() ? "" : active.front();
}

const BankData::MilestoneData* BankData::Milestone(int index) const
{
    // Callers can therefore ask for ActiveMilestone + 1 unchecked. The pointer leads into
    // Milestones and is valid only while this BankData lives unchanged.
    return index >= 0 && index < std::ssize(Milestones) ? &Milestones[index] : nullptr;
}
