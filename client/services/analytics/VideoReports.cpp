/*
 * Reports video ads and what players get for them. Ad revenue goes to the attribution service, and
 * everything else becomes records. The reward reports share watchAd, which writes the placement
 * together with the rewards as transactions. Several then add a second record with details such as
 * the crate, the chain or the seconds rushed.
 */
#include "client/services/analytics/AdjustEvents.h"
#include "client/services/analytics/Reports.h"
#include "platform/ads/AdImpression.h"
#include "platform/attribution/Attribution.h"

using namespace Reports;

void Analytics::VideoImpressionSuccess(std::optional<Text> placement, const platform::AdImpression* impression)
{
    // Both are needed: without a placement or the impression's data no revenue is reported.
    if (!placement || !impression)
        return;
    Guard([&] {
        // An impression without a known revenue is still sent, with a revenue of 0.
        platform::Attribution::Current().AdRevenue({
            .adPlatform = "IronSource",
            .currency = "USD",
            .revenue = impression->revenue.value_or(0),
            .adUnitId = impression->instanceId,
            .adUnitName = impression->instanceName,
            .impressionId = impression->auctionId,
            .networkName = impression->adNetwork,
            .placementName = impression->placement,
            .adType = impression->adUnit,
        });
    });
}

// Without rewards the record holds just the placement and is still written, which other reports
// here use to count a view without its reward.
void Analytics::watchAd(Text placementId, const Rewards& rewards)
{
    Entry record("watchAd", placementId);
    Guard([&] { toParams(record, rewards).Record(); });
}

// The view is recorded without transactions, and the reward follows in its own record by id.
// Passing the rewards to watchAd as well would add their contents to the view.
void Analytics::watchVideoReward(const Rewards& rewards, Text placementId)
{
    if (!rewards)
        return;
    watchAd(placementId, std::nullopt);
    Record("AdReward", rewards->rewardId);
}

// OpenCrate reports what the crate held.
void Analytics::adBonusCardsReward(const Rewards&)
{
    watchAd("adBonusCardsReward", std::nullopt);
}

void Analytics::adDoubleMatchReward(const Rewards& rewards)
{
    watchAd("adDoubleMatchReward", rewards);
}

// Builds its record by hand because the regained trophies come as a plain currency and not as
// Rewards, which watchAd takes.
void Analytics::regainTrophyMatchReward(const Currency& regained)
{
    Entry record("watchAd", "regainTrophyMatchReward");
    Guard([&] { AddIncome(record, regained).Record(); });
}

void Analytics::adChainReward(Text chainId, int rewardIndex, const Rewards& rewards, int lastRewardIndex)
{
    watchAd("adChainReward", rewards);
    Record("adChainReward", chainId, {{"chainId", chainId}, {"rewardIndex", ToText(rewardIndex)}});
    // The Adjust event marks the end of the chain: with a last index of 4, the rewards 0 to 3 do
    // not fire it.
    if (rewardIndex == lastRewardIndex)
        FireAdjustEvent(AdjustEvents::CompleteDailyRewardCollection);
}

void Analytics::adAddCardsToMatchWinCrate(Text crateId, Text crateUID, int cardsAdded, const Rewards& rewards)
{
    watchAd("adAddCardsToMatchWinCrate", rewards);
    Record("adAddCardsToMatchWinCrate", crateId, {{"uid", crateUID}, {"cardsAdded", ToText(cardsAdded)}});
}

// The ad's rewards go into the first record. The second describes the crate, with both times sent
// as text.
void Analytics::adRushMatchWinCrate(Text crateId, Text crateUID, double secondsLeft, double secondsRushed,
                                    const Rewards& rewards)
{
    watchAd("adRushMatchWinCrate", rewards);
    Record("adRushMatchWinCrate", crateId,
           {{"uid", crateUID}, {"secondsLeft", ToText(secondsLeft)}, {"secondsRushed", ToText(secondsRushed)}});
}

void Analytics::BannerAd(Text eventName, Text placementId)
{
    Entry record("bannerAd", eventName);
    // A banner event without a placement is still recorded, just without that parameter.
    if (!placementId.empty())
        record.AddParameter("placementId", placementId);
    record.Record();
}
