// The offers that are made to one player for a limited time.

#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/StoreStateData.h"
#include "client/rules/economy/StoreFunctions.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

namespace GameServer {

using Registry::store_manager;
using ServerTime::ClientTimeToUnixTime;
using SalesOffer = StoreStateData::SalesOffer;

namespace {

// Only one offer of such a type runs at a time.
constexpr std::string_view kExclusiveTypes[] = {"SeasonPass", "LowCoinsOffer"};

Answer State(std::string_view name)
{
    return Registry::store_core.Call("get", name);
}

// In the rules' dialect, because the node dialect leaves out what is known of buying all at once.
vtDictionary<std::string, SalesOffer> HeldOffers()
{
    const Answer offers = State("salesOffers");
    if (!offers.GetJSONNode().IsObject())
        return {};
    return *ParamExtensions::As<vtDictionary<std::string, SalesOffer>>(offers);
}

double SecondsOrNow(std::optional<DateTime> time)
{
    return time ? time->UnixSeconds() : ClientTimeToUnixTime();
}

bool IsDisplayDue(DateTime now, DateTime lastDisplay, TimeSpan coolDown)
{
    return lastDisplay == DateTime() || (coolDown != TimeSpan() && now >= lastDisplay + coolDown);
}

} // namespace

const StoreFunctions::SpecialOfferGroup& StoreFunctions::Group(std::string_view offerId) const
{
    return m_tuning->specialoffers->SpecialOffers.At(offerId);
}

const StoreFunctions::SpecialOffer& StoreFunctions::Offer(std::string_view offerId, int offerIndex) const
{
    return At(Group(offerId).Offers, offerIndex);
}

StoreFunctions::Ids StoreFunctions::KeysOf(std::string_view offerId, std::string SpecialOffer::* key) const
{
    Ids keys;
    for (const SpecialOffer& offer : Group(offerId).Offers)
        if (!(offer.*key).empty())
            keys.push_back(offer.*key);
    return keys;
}

std::optional<std::string> StoreFunctions::TryGetSpecialOfferBundleKey(std::string_view bundleId) const
{
    return m_tuning->specialoffers->LastGroupSelling(&SpecialOffer::BundleId, bundleId);
}

const std::string& StoreFunctions::GetSalesOfferTitleTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).Title;
}

const std::string& StoreFunctions::GetSalesOfferHubTitleTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).HubTitle;
}

const std::string& StoreFunctions::GetSalesOfferDescriptionTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).Description;
}

const std::string& StoreFunctions::GetSalesOfferDescriptionSubsTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).DescSubs;
}

const std::string& StoreFunctions::GetSalesOfferMessageTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).Message;
}

const std::string& StoreFunctions::GetSalesOfferValueBadgeTextId(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).ValueBadge;
}

std::string StoreFunctions::GetSalesOfferValueBadgeNumberText(std::string_view offerId, int offerIndex) const
{
    return ToText(Offer(offerId, offerIndex).ValueBadgeNumber);
}

const std::string& StoreFunctions::GetSalesOfferVisualKey(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).VisualKey;
}

int StoreFunctions::GetSalesOfferStrikethroughPrice(std::string_view offerId, int offerIndex) const
{
    return Offer(offerId, offerIndex).StrikethroughPrice;
}

const std::string& StoreFunctions::GetSalesOfferBuyAllIAP(std::string_view offerId) const
{
    return Group(offerId).BuyAllOffer->IAP;
}

const std::string& StoreFunctions::GetSalesOfferBuyAllValueBadgeTextId(std::string_view offerId) const
{
    return Group(offerId).BuyAllOffer->ValueBadge;
}

std::string StoreFunctions::GetSalesOfferBuyAllValueBadgeNumberText(std::string_view offerId) const
{
    return ToText(Group(offerId).BuyAllOffer->ValueBadgeNumber);
}

StoreFunctions::Ids StoreFunctions::GetActiveIAPSalesOffers(DateTime utcNow) const
{
    return store_manager.Call("get_active_iap_sales_offers", utcNow.UnixSeconds()).GetTexts();
}

StoreFunctions::Ids StoreFunctions::GetActiveBundleSalesOffers(DateTime utcNow) const
{
    return store_manager.Call("get_active_bundle_sales_offers", utcNow.UnixSeconds()).GetTexts();
}

void StoreFunctions::GetActiveIAPSalesOffers(DateTime utcNow, Ids& active) const
{
    std::ranges::move(GetActiveIAPSalesOffers(utcNow), std::back_inserter(active));
}

void StoreFunctions::GetActiveBundleSalesOffers(DateTime utcNow, Ids& active) const
{
    std::ranges::move(GetActiveBundleSalesOffers(utcNow), std::back_inserter(active));
}

bool StoreFunctions::IsSalesOfferActive(std::string_view offerId, std::optional<DateTime> utcNow) const
{
    return store_manager.Call("is_sales_offer_active", offerId, SecondsOrNow(utcNow)).GetBool();
}

TimeSpan StoreFunctions::GetSalesOfferTimeRemaining(std::string_view offerId, std::optional<DateTime> utcNow) const
{
    return store_manager.Call("get_sales_offer_time_remaining", offerId, SecondsOrNow(utcNow)).GetSeconds();
}

DateTime StoreFunctions::GetSalesOfferExpireTime(std::string_view offerId) const
{
    const auto held = HeldOffers();
    if (!held.Contains(offerId))
        return {};
    const SpecialOfferGroup* group = m_tuning->specialoffers->SpecialOffers.Find(offerId);
    return held.At(offerId).StartTime + (group ? group->Duration : TimeSpan());
}

bool StoreFunctions::IsSalesOfferNone(std::string_view offerId) const
{
    return store_manager.Call("is_sales_offer_none", offerId).GetBool();
}

bool StoreFunctions::CanPurchaseSpecialOffer(std::string_view offerId) const
{
    return store_manager.Call("can_purchase_special_offer", offerId).GetBool();
}

bool StoreFunctions::CanConsumeSpecialOffer(std::string_view iapTuningKey) const
{
    return store_manager.Call("can_consume_special_offer", iapTuningKey).GetBool();
}

bool StoreFunctions::IsMultiOffer(std::string_view offerId) const
{
    return HeldOffers().At(offerId).IsMultiOffer.value_or(false);
}

bool StoreFunctions::IsTripleOffer(std::string_view offerId) const
{
    return HeldOffers().At(offerId).IsTripleOffer.value_or(false);
}

int StoreFunctions::GetSalesOfferPrimaryIndex(std::string_view offerId) const
{
    return store_manager.Call("get_sales_offer_primary_index", offerId).GetInt();
}

std::vector<int> StoreFunctions::GetSalesOfferIndices(std::string_view offerId) const
{
    if (offerId.empty())
        return {};
    const SpecialOfferGroup& group = Group(offerId);
    if (group.ShowPrimaryOnly)
        return {GetSalesOfferPrimaryIndex(offerId)};
    // The record could not tell products that are sold out from products that are not counted.
    const JSONNode held = State("salesOffers").GetJSONNode()[offerId];
    if (!held.IsObject())
        return {};

    const JSONNode productsLeft = held["OfferProducts"];
    const bool showsAll = !held["PurchaseAllOffers"].GetBool() || !productsLeft.IsObject();
    std::vector<int> indices;
    for (int index = 0; index < std::ssize(group.Offers); ++index)
        if (showsAll || productsLeft.HasKey(group.Offers[index].IAP))
            indices.push_back(index);
    return indices;
}

StoreFunctions::BuyAllOfferData StoreFunctions::GetBuyAllOfferData(std::string_view offerId) const
{
    const auto held = HeldOffers();
    const SalesOffer* offer = held.Find(offerId);
    if (!offer)
        return {};
    return {.iapKey = offer->BuyAllOfferIAP,
            .purchaseAmountLeft = offer->AvailableForPurchaseBuyAll.value_or(0),
            .available = Group(offerId).BuyAllPurchaseLimit.value_or(0) > offer->BuyAllPurchased.value_or(0)};
}

std::vector<StoreFunctions::RewardData> StoreFunctions::FindPendingMultiDayRewards() const
{
    return store_manager.Call("find_pending_multi_day_rewards", ClientTimeToUnixTime()).GetList<RewardData>();
}

std::string StoreFunctions::GetBatIAPOffer(std::string_view batId) const
{
    return store_manager.Call("get_bat_iap_offer", batId, ClientTimeToUnixTime()).GetString();
}

// The state keeps an offer that has ended until the next start.
std::string StoreFunctions::GetMetagameBatOfferKey() const
{
    for (const std::string& offerId : State("salesOffers").GetJSONNode().GetKeys())
        if (offerId.starts_with("big_swing_bat") && IsSalesOfferActive(offerId))
            return offerId;
    return "";
}

std::string StoreFunctions::GetActiveSeasonPassIAPOffer() const
{
    return store_manager.Call("get_active_season_iap_offer", ClientTimeToUnixTime()).GetString();
}

std::string StoreFunctions::GetActiveSeasonPassAcceleratorOffer() const
{
    return store_manager.Call("get_active_season_accelerator_offer", ClientTimeToUnixTime()).GetString();
}

std::optional<StoreFunctions::UpcomingOffer> StoreFunctions::GetNextUpcomingSpecialOffer(DateTime utcNow) const
{
    std::optional<UpcomingOffer> next;
    const auto isSooner = [&](DateTime start) { return start > utcNow && (!next || start < next->startTime); };
    for (const auto& [offerId, group] : m_tuning->specialoffers->SpecialOffers) {
        if (group.TimeType != "UseStartTime")
            continue;
        if (isSooner(group.StartTime))
            next = {offerId, group.StartTime};
        else if (const auto repeat = std::ranges::find_if(group.ScheduledRepeat, isSooner);
                 repeat != group.ScheduledRepeat.end())
            next = {offerId, *repeat};
    }
    return next;
}

DateTime StoreFunctions::GetOfferGroupCurrentStartTime(DateTime utcNow, const SpecialOfferGroup& group)
{
    if (utcNow < group.StartTime + group.Duration || group.ScheduledRepeat.empty())
        return group.StartTime;
    for (const DateTime repeat : group.ScheduledRepeat)
        if (utcNow <= repeat + group.Duration)
            return repeat;
    return group.ScheduledRepeat.back();
}

bool StoreFunctions::ShouldTrigger(DateTime commandTime, std::string_view offerKey,
                                   const SpecialOfferGroup& group) const
{
    if (const auto coolDownEnds = State("salesOffersCoolDown").GetIntegers(); coolDownEnds.Contains(offerKey))
        return commandTime.WholeUnixSeconds() >= coolDownEnds.At(offerKey);
    if (IndexOf(kExclusiveTypes, group.Type) < 0)
        return true;

    Ids active = GetActiveIAPSalesOffers(commandTime);
    GetActiveBundleSalesOffers(commandTime, active);
    const auto held = HeldOffers();
    return std::ranges::none_of(
        active, [&](std::string_view id) { return held.Contains(id) && held.At(id).Type == group.Type; });
}

StoreFunctions::Ids StoreFunctions::WantedEventStartTriggers(DateTime utcNow) const
{
    Ids triggers;
    for (const std::string& offerId : m_tuning->specialoffers->ActiveOffers) {
        const SpecialOfferGroup* group = m_tuning->specialoffers->SpecialOffers.Find(offerId);
        if (!group)
            continue;
        const DateTime start = GetOfferGroupCurrentStartTime(utcNow, *group);
        if (start <= utcNow && utcNow < start + group->Duration && ShouldTrigger(utcNow, offerId, *group))
            triggers.push_back(SalesOffer::Triggers::ActiveOffer(offerId));
    }
    return triggers;
}

bool StoreFunctions::ShouldRefreshEventStartSalesOfferTriggers(DateTime utcNow) const
{
    Ids stored = State("salesOfferTriggers").GetTexts();
    std::erase_if(
        stored, [](std::string_view trigger) { return !ContainsText(trigger, SalesOffer::Triggers::ActiveOffer("")); });
    return !std::ranges::is_permutation(stored, WantedEventStartTriggers(utcNow));
}

StoreFunctions::Ids StoreFunctions::GetSalesOffersToTrigger(DateTime utcNow) const
{
    return store_manager.Call("get_sales_offers_to_trigger", utcNow.UnixSeconds()).GetTexts();
}

bool StoreFunctions::ShouldTriggerSalesOffer(std::string_view offerTrigger, std::string_view offerKey,
                                             DateTime utcNow) const
{
    return store_manager.Call("should_trigger_sales_offer", offerTrigger, offerKey, utcNow.UnixSeconds()).GetBool();
}

bool StoreFunctions::ShouldDisplayOffers(DateTime utcNow, const Ids& activeOffers, Ids& offersToDisplay) const
{
    const auto held = HeldOffers();
    for (const std::string& offerId : activeOffers) {
        const SpecialOfferGroup& group = Group(offerId);
        const DateTime lastDisplay = held.Contains(offerId) ? held.At(offerId).LastDisplayTime : DateTime();
        if (!group.Hidden && IsDisplayDue(utcNow, lastDisplay, group.DisplayCoolDown))
            offersToDisplay.push_back(offerId);
    }
    return !offersToDisplay.empty();
}

bool StoreFunctions::ShouldDisplaySpecialOffers(DateTime utcNow, Ids& iapOffers, Ids& bundleOffers,
                                                Ids& offersInOrder) const
{
    ShouldDisplayOffers(utcNow, GetActiveIAPSalesOffers(utcNow), iapOffers);
    ShouldDisplayOffers(utcNow, GetActiveBundleSalesOffers(utcNow), bundleOffers);

    offersInOrder = iapOffers;
    std::ranges::copy(bundleOffers, std::back_inserter(offersInOrder));
    // An offer that is not listed comes last.
    const Ids& order = m_tuning->specialoffers->ActiveOffers;
    SortBy(offersInOrder, [&](const std::string& id) { return std::ranges::find(order, id) - order.begin(); });
    return !offersInOrder.empty();
}

} // namespace GameServer
