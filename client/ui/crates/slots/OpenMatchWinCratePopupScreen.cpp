#include "client/ui/crates/slots/OpenMatchWinCratePopupScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/notifications/NotificationManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/DetailsPopups.h"
#include "client/ui/crates/packs/CardPackContents.h"
#include "client/ui/crates/packs/PerksInfoWidget.h"
#include "client/ui/crates/slots/MatchWinCrateInfo.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/store/DailyRewardsOfferScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/StoreScreen.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(OpenMatchWinCratePopupScreen);

using namespace GameServer;
using SlotState = MatchWinCrateInfo::SlotState;

namespace {

const StartupHook kReload{StartupHook::Reset, &OpenMatchWinCratePopupScreen::Reload};

} // namespace

void OpenMatchWinCratePopupScreen::Show(int crateSlotIndex)
{
    Open()->SetupScreen(crateSlotIndex);
}

Ref<RectTransform> OpenMatchWinCratePopupScreen::GetBlockingArea(int index)
{
    return Instance() ? Instance()->m_blockingAreas.at(index) : nullptr;
}

// It may come back from under the store, which has stopped its timer.
void OpenMatchWinCratePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    if (m_crateSlotIndex >= 0)
        m_matchWinCrate->UpdateState();
}

void OpenMatchWinCratePopupScreen::SetupScreen(int crateSlotIndex)
{
    CalloutScreen::Hide();
    m_crateSlotIndex = crateSlotIndex;
    m_matchWinCrate->SetData(gamestate(), crateSlotIndex, {});

    const CrateFunctions crates = gamestate()->Crates();
    const std::string key = crates.GetMatchWinSlotCrateKey(crateSlotIndex);
    m_perkInfoWidget->SetCrateKey(key);
    Guard([&] {
        m_titleText->SetText(Localization::Get(Tuning::crateVisual()->OfCrate(key)->NameLoc));
        m_cardPackContents->Populate(gamestate(), key, crates.GetMatchWinCrateExtraAddedCards(crateSlotIndex));
    });

    DetailsPopups::AnimateIn(m_dialogPanel, nullptr);

    const bool addsCards = gamestate()->Ads().CanAddCardsToMatchWinCrate(crateSlotIndex);
    m_addCardsOffer->SetActive(addsCards);
    m_timerOffer->SetActive(!addsCards);
    m_dailyRewardPromoteContainer->SetActive(ShouldPromoteDailyRewards());
    if (CalloutManager::MatchWinCrateCheck())
        CalloutScreen::Show(CalloutItemOrientation::TOP_LEFT, m_calloutLocation, "MatchWinCrate", 0.5f);
}

bool OpenMatchWinCratePopupScreen::ShouldPromoteDailyRewards() const
{
    const SlotState state = m_matchWinCrate->GetSlotState();
    const std::optional<UserDataCalloutState> callouts = gamestate()->User().GetCalloutState();
    return state != SlotState::Started && state != SlotState::ReadyToOpen &&
           gamestate()->DailyRewards().HasDailyRewardOffers(ServerTime::UtcNow()) && callouts &&
           callouts->OpenedMatchWinCrate;
}

void OpenMatchWinCratePopupScreen::OnStartTimerButton()
{
    if (!m_matchWinCrate->StartMatchWinCrateTimer())
        return;
    OnMainButtonPressed();
    Close();
    NotificationManager::SetEmptyNotification();
}

void OpenMatchWinCratePopupScreen::OnOpenCrateButton()
{
    if (!m_matchWinCrate->CanOpenMatchWinCrate())
        return PremiumCurrencyOfferPopupScreen::Show(
            gamestate()->Crates().ComputeSkipCost(m_crateSlotIndex, ServerTime::UtcNow()));
    Close();
    m_matchWinCrate->OpenMatchWinCrate();
    OnMainButtonPressed();
}

void OpenMatchWinCratePopupScreen::OnWatchAdButtonClicked()
{
    const AdFunctions ads = gamestate()->Ads();
    if (ads.CanAddCardsToMatchWinCrate(m_crateSlotIndex))
        WatchAd(&OnAdCallback_AddExtraCards, "AddCardsToMatchWinCrate");
    else if (ads.CanReduceMoreSecondsFromMatchCrate(m_crateSlotIndex))
        WatchAd(&OnAdCallback_SpeedUpVideo, "ReduceCrateTimer");
    else
        OnStartTimerButton();
}

// The reward goes to the crate that the video was watched for, whatever has become of the popup.
void OpenMatchWinCratePopupScreen::WatchAd(void (*reward)(int), const std::string& placementName)
{
    const int slot = m_crateSlotIndex;
    const auto onWatched = [reward, slot, uid = gamestate()->Crates().GetMatchWinSlotCrateUID(slot)] {
        if (gamestate()->Crates().GetMatchWinSlotCrateUID(slot) != uid)
            return;
        reward(slot);
        if (const auto popup = Instance(); popup && MenuManager::IsActive(popup) && popup->m_crateSlotIndex == slot)
            popup->SetupScreen(slot);
    };
    RewardedVideo::Show(placementName, onWatched);
}

void OpenMatchWinCratePopupScreen::OnAdCallback_SpeedUpVideo(int slot)
{
    const CrateFunctions crates = gamestate()->Crates();
    const AdFunctions ads = gamestate()->Ads();
    const DateTime now = ServerTime::UtcNow();
    const std::string key = crates.GetMatchWinSlotCrateKey(slot);
    const std::string uid = crates.GetMatchWinSlotCrateUID(slot);
    const SlotState state = crates.GetMatchWinSlotState(slot, now);
    Analytics::adRushMatchWinCrate(key, uid, crates.GetTimeLeftForSlot(slot, now).timeLeft,
                                   ads.GetMatchWinCrateReduceTime(crates.GetMatchWinSlotCratePoolKey(slot)), {});

    gamestate()->ExecuteCommand(CommandApi::Crates::ReduceMatchWinCrateTimer{.slotIndex = slot});
    if (state == SlotState::ReadyToQueue) {
        gamestate()->ExecuteCommand(CommandApi::DailyRewardsCommands::AddCrateToQueue{.slot_index = slot});
    } else {
        Analytics::startMatchWinCrate(key, uid);
        gamestate()->ExecuteCommand(CommandApi::Crates::StartMatchWinCrate{.slotIndex = slot});
    }
    Analytics::TrackVideoWatch(ads.GetTotalVideoAdsWatched());
    audioEvents()->openMatchWinCrateScreen.startTimer.Play();
    const Ref<NotificationManager> notifications = NotificationManager::Instance();
    notifications->StartRoutine(notifications->RequestAndroidNotificationPermission());
}

void OpenMatchWinCratePopupScreen::OnAdCallback_AddExtraCards(int slot)
{
    const CrateFunctions crates = gamestate()->Crates();
    const AdFunctions ads = gamestate()->Ads();
    Analytics::adAddCardsToMatchWinCrate(crates.GetMatchWinSlotCrateKey(slot), crates.GetMatchWinSlotCrateUID(slot),
                                         ads.GetMatchWinCrateCardsToAdd(), {});
    gamestate()->ExecuteCommand(CommandApi::Crates::AddCardsToMatchWinCrate{.slotIndex = slot});
    Analytics::TrackVideoWatch(ads.GetTotalVideoAdsWatched());
}

void OpenMatchWinCratePopupScreen::OnDailyRewardOfferButtonClicked()
{
    StoreScreen::AttemptShow(true, StoreScreen::StoreSection::DailyRewardOffers);
    Tweens::Wait(0.5f).Unscaled().OnComplete([] { DailyRewardsOfferScreen::Open(); });
}
