#include "client/ui/store/offers/OfferDisplay.h"

#include "client/common/Localization.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameServerManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/base/Strings.h"

namespace OfferDisplay {

void Show(Ref<SceneObject> part, bool show)
{
    if (part)
        part->SetActive(show);
}

void Show(Ref<Component> part, bool show)
{
    if (part)
        part->Owner()->SetActive(show);
}

void ShowParent(Ref<Component> part, bool show)
{
    if (part)
        part->Owner()->Parent()->SetActive(show);
}

void ShowPicture(Ref<DynamicImage> picture, const std::string& spriteName)
{
    Show(picture, !spriteName.empty());
    if (picture && !spriteName.empty())
        picture->SetSpriteName(spriteName);
}

std::string TextOf(const std::string& term)
{
    return term.empty() ? " " : Localization::Get(term);
}

std::string ValueBadgeText(const std::string& term, const std::string& number)
{
    return Replace(TextOf(term), "{value}", number);
}

std::string Uid(const std::string& offerId, int offerIndex)
{
    return Format("{0}_{1}", offerId, offerIndex);
}

int TiersSkippedBy(int64_t tickets)
{
    return GameServer::Registry::seasonpass_manager.Call("get_skip_tiers", tickets).GetInt();
}

std::string TiersText(const std::string& term, int tiers)
{
    return Format(Localization::Get(tiers == 1 ? term + "_SINGLE" : term), tiers);
}

void MarkAcceleratorPurchased(bool isBundled)
{
    QSDK::Plugin::CallQSDKFunction("Command_SetAcceleratorPurchased", isBundled);
    const int progress = GameServer::Registry::seasonpass_manager.Call("get_accelerator_purchased", isBundled).GetInt();
    Analytics::SeasonPassAcceleratorPurchased(progress, isBundled);
}

std::string CratePicture(const std::string& crateKey)
{
    const CrateVisualTuning::RewardVisual* visual = Tuning::crateVisual()->OfCrate(crateKey);
    return visual ? Localization::Get(visual->spriteAssetLoc) : "";
}

void Reveal(const std::optional<GameServer::GrantedRewards>& rewards, const std::string& visualKey,
            const RevealCallback& onClosed)
{
    const Ref<CrateVisualTuning> visuals = Tuning::crateVisual();
    const CrateVisualTuning::RewardVisual* visual = visuals->GetRewardVisuals(visualKey);
    OpenCrateScreen::Show(rewards, visual ? visual : visuals->DefaultRewardVisual(), onClosed,
                          OpenCrateScreen::Source::NoType);
}

void ReportTrigger(const std::string& offerId)
{
    const GameServer::StoreFunctions store = gamestate()->Store();
    for (const int index : store.GetSalesOfferIndices(offerId))
        Analytics::SalesOfferTrigger(offerId, Uid(offerId, index), store.GetSalesOfferTrigger(offerId));
}

Routine CountDown(std::string offerId, Ref<TimerText> timer, std::string finalFormat, bool fitsRect)
{
    while (true) {
        const TimeSpan left =
            gamestate()->Store().GetSalesOfferTimeRemaining(offerId, GameServer::ServerTime::UtcNow());
        if (timer)
            timer->SetTime(left, {.formatStringForFinalResult = finalFormat});
        if (timer && fitsRect)
            timer->GetRectTransform()->SetSizeDelta(timer->PreferredSize());
        if (left <= TimeSpan())
            co_return;
        co_await RealSeconds{1};
    }
}

} // namespace OfferDisplay
