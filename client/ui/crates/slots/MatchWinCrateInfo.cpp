#include "client/ui/crates/slots/MatchWinCrateInfo.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/DailyRewardsCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/ads/AdButton.h"
#include "client/services/notifications/NotificationManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(MatchWinCrateInfo);

using namespace GameServer;
using enum MatchWinCrateInfo::SlotState;

namespace {

void Show(Ref<SceneObject> part, bool show = true)
{
    if (part)
        part->SetActive(show);
}

void ShowOwnerOf(Ref<Component> part, bool show = true)
{
    if (part)
        part->Owner()->SetActive(show);
}

void Write(Ref<Text> part, const std::string& text)
{
    if (part)
        part->SetText(text);
}

void ShowText(Ref<Text> part, const std::string& text)
{
    ShowOwnerOf(part);
    Write(part, text);
}

// "8h" says it all, where "8h 0m" is for a clock that runs.
bool IsWholeUnit(TimeSpan time)
{
    return (time.Days() > 0 ? time.Hours() : time.Hours() > 0 ? time.Minutes() : time.Seconds()) == 0;
}

bool IsOnline()
{
    return NetworkConnectionManager::Instance()->IsOnline(true);
}

void PlayTimerSound()
{
    Tuning::menuAudio()->openMatchWinCrateScreen.startTimer.Play();
}

} // namespace

void MatchWinCrateInfo::MarkFields(Marks<MatchWinCrateInfo>& marks)
{
    using Info = MatchWinCrateInfo;
    const auto optional = [&](auto... parts) { (marks[parts].EmptyByDefault(), ...); };
    optional(&Info::m_slotBackground, &Info::m_inProgressMessageText, &Info::m_startUnlockButton,
             &Info::m_startUnlockButtonText, &Info::m_startUnlockTimeText, &Info::m_queueButton,
             &Info::m_queueButtonText, &Info::m_unqueueButtonText, &Info::m_queueButtonTimeText,
             &Info::m_forceOpenButton, &Info::m_forceOpenButtonText, &Info::m_forceOpenCostText,
             &Info::m_readyToOpenButton, &Info::m_watchVideoButton, &Info::m_watchVideoButtonImage,
             &Info::m_watchVideoButtonText);
}

void MatchWinCrateInfo::SetData(const GameState& gs, int crateSlotIndex,
                                const StateChangedCallback& onCrateSlotStateChanged)
{
    m_gamestate = gs;
    m_slotIndex = crateSlotIndex;
    m_onCrateSlotStateChanged = onCrateSlotStateChanged;
    m_lastCrateState = Unknown;
    UpdateState();
}

MatchWinCrateInfo::SlotState MatchWinCrateInfo::GetSlotState(DateTime serverTime) const
{
    return m_gamestate->Crates().GetMatchWinSlotState(m_slotIndex,
                                                      serverTime == DateTime() ? ServerTime::UtcNow() : serverTime);
}

void MatchWinCrateInfo::UpdateState()
{
    const DateTime now = ServerTime::UtcNow();
    const SlotState state = GetSlotState(now);
    if (m_lastCrateState != Unknown && m_lastCrateState != state)
        m_onCrateSlotStateChanged(m_slotIndex);
    m_lastCrateState = state;

    const CrateFunctions crates = m_gamestate->Crates();
    const TimeSpan unlockTime = crates.GetMatchWinTotalUnlockTimeForSlot(m_slotIndex);
    m_crateImage->SetData(m_gamestate, crates.GetMatchWinSlotCrateKey(m_slotIndex));
    ResetLayout();
    ShowPartsOf(state, unlockTime);

    Write(m_startUnlockButtonText, Localization::Get("MATCHWIN_CRATE_START_UNLOCK"));
    WriteUnlockTime(m_startUnlockTimeText, unlockTime);
    Write(m_forceOpenButtonText, Localization::Get("MATCHWIN_CRATE_FORCE_OPEN"));
    UpdateForceOpenText(now);

    m_timer.Stop();
    Show(m_timerText->Owner()->Parent(), state == Started);
    if (m_inProgressMessageText)
        Show(m_inProgressMessageText->Owner()->Parent(), state == Filled);
    // The reveal of another slot's crate may cover it by now. Its screen sets it up again when it comes back.
    if (state == Started && IsActiveAndEnabled())
        m_timer = StartRoutine(RunTimer());
}

void MatchWinCrateInfo::ResetLayout()
{
    ShowOwnerOf(m_crateImage);
    ShowOwnerOf(m_slotBackground);
    for (const auto& button :
         {m_readyToOpenButton, m_startUnlockButton, m_forceOpenButton, m_queueButton, m_watchVideoButton})
        Show(button, false);
    for (const auto& text : {m_queueButtonText, Ref<Text>(m_queueButtonTimeText), m_unqueueButtonText})
        ShowOwnerOf(text, false);
}

void MatchWinCrateInfo::ShowPartsOf(SlotState state, TimeSpan unlockTime)
{
    switch (state) {
    case Empty:
        ShowOwnerOf(m_slotBackground, false);
        return ShowOwnerOf(m_crateImage, false);
    case ReadyToStart:
        return ShowWatchVideoButton(unlockTime);
    case Filled:
        return Show(m_showForceOpenButtonWhenFilled ? m_forceOpenButton : m_startUnlockButton);
    case Started:
        return Show(m_forceOpenButton);
    case ReadyToOpen:
        return Show(m_readyToOpenButton);
    case ReadyToQueue:
        ShowWatchVideoButton(unlockTime);
        return ShowQueueOffer(unlockTime);
    case Queued:
        Show(m_forceOpenButton);
        return ShowPlaceInQueue();
    case Unknown:
        return;
    }
}

// When no video can add to the crate or shorten the wait any more, the same button starts the timer without one.
void MatchWinCrateInfo::ShowWatchVideoButton(TimeSpan unlockTime)
{
    if (!m_watchVideoButton)
        return Show(m_startUnlockButton);

    const AdFunctions ads = m_gamestate->Ads();
    const bool canReduce = ads.CanReduceMoreSecondsFromMatchCrate(m_slotIndex);
    const bool offersVideo = canReduce || ads.CanAddCardsToMatchWinCrate(m_slotIndex);
    const std::string poolKey = m_gamestate->Crates().GetMatchWinSlotCratePoolKey(m_slotIndex);
    const TimeSpan saved = TimeSpan::FromSeconds(canReduce ? ads.GetMatchWinCrateReduceTime(poolKey) : 0);
    ShowOwnerOf(m_watchVideoButtonImage, offersVideo);
    Show(m_startUnlockButton, offersVideo);
    m_watchVideoButton->GetComponent<AdButton>()->IgnoreAds = !offersVideo;
    Show(m_watchVideoButton);
    WriteUnlockTime(m_watchVideoButtonText, std::max(unlockTime - saved, TimeSpan()));
}

void MatchWinCrateInfo::ShowQueueOffer(TimeSpan unlockTime)
{
    // Another crate's timer is running.
    Show(m_startUnlockButton, false);
    Show(m_queueButton);
    if (!m_queueButtonTimeText)
        return ShowText(m_queueButtonText, Localization::Get("CRATE_QUEUE_BUTTON"));
    ShowOwnerOf(m_queueButtonTimeText);
    WriteUnlockTime(m_queueButtonTimeText, unlockTime);
}

void MatchWinCrateInfo::ShowPlaceInQueue()
{
    Show(m_queueButton);
    if (!m_unqueueButtonText)
        return ShowText(m_queueButtonText, Localization::Get("CRATE_QUEUE_UNQUEUE"));
    const DailyRewardsFunctions queue = m_gamestate->DailyRewards();
    ShowText(m_queueButtonText, Format("{0} {1}/{2}", Localization::Get("CRATE_QUEUE_ORDER"),
                                       queue.GetCrateQueueIndex(m_slotIndex) + 1, queue.GetCrateQueuedCratesCount()));
    ShowText(m_unqueueButtonText, Localization::Get("CRATE_QUEUE_UNQUEUE"));
}

void MatchWinCrateInfo::WriteUnlockTime(Ref<TimerText> text, TimeSpan time) const
{
    if (!text)
        return;
    const char* term = m_lastCrateState == ReadyToQueue ? "CRATE_QUEUE_TIME" : "MATCHWIN_CRATE_WATCH_VIDEO_TIME";
    text->SetTime(time, {.precision = IsWholeUnit(time) ? 1 : m_timePrecision,
                         .formatStringForFinalResult = Localization::Get(term)});
}

void MatchWinCrateInfo::UpdateForceOpenText(DateTime serverTime)
{
    if (const SlotState state = GetSlotState(serverTime); state == Empty || state == ReadyToOpen)
        return;
    const CurrencyDict cost = m_gamestate->Crates().ComputeSkipCost(m_slotIndex, serverTime);
    if (!cost.HasCurrency(CurrencyType::Premium) || cost == m_prevCost)
        return;
    Write(m_forceOpenCostText,
          Format(Localization::Get("MATCHWIN_CRATE_SKIP_COST"), cost.ValueOr(CurrencyType::Premium, 0)));
    m_prevCost = cost;
}

Routine MatchWinCrateInfo::RunTimer()
{
    while (true) {
        const DateTime now = ServerTime::UtcNow();
        UpdateForceOpenText(now);
        if (m_gamestate->Crates().IsMatchWinTimerSlotReadyToOpen(m_slotIndex, now))
            co_return UpdateState();
        m_timerText->SetTime(m_gamestate->Crates().GetTimeRemainingForMatchWinTimerSlot(m_slotIndex, now));
        co_await Seconds{1};
    }
}

bool MatchWinCrateInfo::CanOpenMatchWinCrate() const
{
    const DateTime now = ServerTime::UtcNow();
    return IsOnline() && (GetSlotState(now) == ReadyToOpen ||
                          m_gamestate->Currency().CanAfford(m_gamestate->Crates().ComputeSkipCost(m_slotIndex, now)));
}

void MatchWinCrateInfo::OpenMatchWinCrate()
{
    if (!IsOnline())
        return;
    const CrateFunctions crates = m_gamestate->Crates();
    const DateTime now = ServerTime::UtcNow();
    const std::string key = crates.GetMatchWinSlotCrateKey(m_slotIndex);
    const std::string uid = crates.GetMatchWinSlotCrateUID(m_slotIndex);

    const bool isReady = GetSlotState(now) == ReadyToOpen;
    if (isReady) {
        m_gamestate->ExecuteCommand(CommandApi::Crates::OpenMatchWinCrate{.slotIndex = m_slotIndex});
    } else {
        const CurrencyDict cost = crates.ComputeSkipCost(m_slotIndex, now);
        if (!m_gamestate->Currency().CanAfford(cost))
            return UpdateState();
        Analytics::forceopenMatchWinCrate(key, uid, crates.GetTimeLeftForSlot(m_slotIndex, now).timeLeft, cost);
        m_gamestate->ExecuteCommand(CommandApi::Crates::ForceOpenMatchWinCrate{.slotIndex = m_slotIndex});
    }

    // By the time of the answer this view may be gone, or show another slot.
    const auto presentReward = [view = Ref<MatchWinCrateInfo>(this), visual = m_crateImage->GetRewardVisual(), key,
                                uid](const std::optional<GrantedRewards>& rewards) {
        Analytics::OpenCrate("matchwin", key, uid, rewards);
        OpenCrateScreen::Show(rewards, visual, &OpenCrateScreen::ReturnToHubAfterComplete, PendingReward::Type::NoType);
        if (view)
            view->UpdateState();
    };
    RewardClaims::AwaitRewards(isReady ? "OpenMatchWinCrate" : "ForceOpenMatchWinCrate", presentReward);
}

bool MatchWinCrateInfo::StartMatchWinCrateTimer()
{
    if (!IsOnline())
        return false;
    const CrateFunctions crates = m_gamestate->Crates();
    const DateTime now = ServerTime::UtcNow();
    if (crates.TryGetStartedMatchWinTimerSlot(now) && !m_gamestate->DailyRewards().CanOpenCrate())
        return true;

    if (GetSlotState(now) == ReadyToStart) {
        Analytics::startMatchWinCrate(crates.GetMatchWinSlotCrateKey(m_slotIndex),
                                      crates.GetMatchWinSlotCrateUID(m_slotIndex));
        m_gamestate->ExecuteCommand(CommandApi::Crates::StartMatchWinCrate{.slotIndex = m_slotIndex});
        NotificationManager::Instance()->RequestAuthorization();
        PlayTimerSound();
    }
    UpdateState();
    return true;
}

void MatchWinCrateInfo::OnQueueButtonClicked()
{
    namespace Queue = CommandApi::DailyRewardsCommands;
    if (!IsOnline())
        return;
    const SlotState state = GetSlotState();
    const DailyRewardsFunctions queue = m_gamestate->DailyRewards();
    const std::string key = m_gamestate->Crates().GetMatchWinSlotCrateKey(m_slotIndex);
    if (state == Queued) {
        const int place = queue.GetCrateQueueIndex(m_slotIndex);
        m_gamestate->ExecuteCommand(Queue::RemoveCrateFromQueue{.slot_index = m_slotIndex});
        Analytics::RemoveFromQueue(place, key);
    } else if (state == ReadyToQueue) {
        m_gamestate->ExecuteCommand(Queue::AddCrateToQueue{.slot_index = m_slotIndex});
        Analytics::AddToQueue(queue.GetCrateQueueIndex(m_slotIndex), key);
    } else {
        return;
    }
    PlayTimerSound();
    UpdateState();
}

void MatchWinCrateInfo::DoDropAnimation()
{
    Tuning::menuAudio()->matchResultsScreen.matchrewardSwish.Play();
    const Ref<Image> picture = m_crateImage->GetImage();
    picture->SetColor(Colors::kWhite.WithAlpha(0));
    m_crateImage->GetTransform()->SetLocalScale({4, 4, 4});
    Tweens::Fade(picture, 1, 0.15f);
    Tweens::Scale(m_crateImage->GetTransform(), 1, 0.25f).With(Ease::InCubic).OnComplete([] {
        Tuning::menuAudio()->matchResultsScreen.matchrewardLock.Play();
    });
}

Ref<RectTransform> MatchWinCrateInfo::GetWatchVideoButtonPosition() const
{
    return m_watchVideoButton ? m_watchVideoButton->GetRectTransform() : nullptr;
}

Ref<RectTransform> MatchWinCrateInfo::GetTimerParentPosition() const
{
    return m_timerText->Owner()->Parent()->GetRectTransform();
}
