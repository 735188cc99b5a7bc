#include "client/ui/crates/slots/HomeRunCrateUI.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/crates/slots/MatchCounterItem.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Log.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(HomeRunCrateUI);

using namespace GameServer;
using enum HomeRunCrateUI::HomeRunPanelState;

namespace {

// Seconds into the animation of one pip.
constexpr float SET_INITIAL_SCALE = 0.2f;
constexpr float SCALE_TO_BIG_SIZE = 0.4f;
constexpr float SCALE_BACK = 0.6f;
constexpr float SET_EFFECTS = 0.8f;
constexpr float SET_BUTTON_STATE = 1.8f;

struct AnimationStep {
    float start;
    float end;
    float scaleFrom;
    float scaleTo;
};

enum : size_t { kShrink, kSwell, kSettle, kFlash, kCounted };
constexpr AnimationStep kSteps[] = {
    {0, SET_INITIAL_SCALE, 1, 0},
    {SET_INITIAL_SCALE, SCALE_TO_BIG_SIZE, 0, 2.5f},
    {SCALE_TO_BIG_SIZE, SCALE_BACK, 2.5f, 1},
    {SCALE_BACK, SET_EFFECTS, 1, 1},
    {SET_EFFECTS, SET_BUTTON_STATE, 1, 1},
};

void SetScale(const MatchCounterItem& pip, float scale)
{
    pip.GetTransform()->SetLocalScale({scale, scale, scale});
}

} // namespace

void HomeRunCrateUI::MarkFields(Marks<HomeRunCrateUI>& marks)
{
    marks[&HomeRunCrateUI::m_HomeRunInfoMessage].EmptyByDefault();
}

void HomeRunCrateUI::OpenCrate(const RewardCallback& callback)
{
    CalloutScreen::Hide();
    CrateUIBase::OpenCrate(CrateFunctions::kHomeRun, callback);
}

std::string HomeRunCrateUI::GetCrateSpriteAsset()
{
    return CrateUIBase::GetCrateSpriteAsset(CrateFunctions::kHomeRun);
}

void HomeRunCrateUI::OnPressed()
{
    if (!gamestate()->Crates().CanOpenCrateType(CrateFunctions::kHomeRun))
        return Explain(CalloutItemOrientation::TOP_RIGHT, "HomeRunCrate");
    OpenCrate(
        [](const std::optional<GrantedRewards>& reward) { OpenCrateScreen::Show(reward, GetCrateSpriteAsset()); });
}

void HomeRunCrateUI::OnUpdate()
{
    if (!MenuManager::GetTopMenu().As<HubScreen>())
        return;
    if (TakeTurnToCheck())
        UpdateCrate();
    DisplayAnimation();
}

int HomeRunCrateUI::Target()
{
    return gamestate()->Crates().GetHomeRunCrateTarget();
}

int HomeRunCrateUI::Progress()
{
    return std::min(gamestate()->Crates().GetHomeRunCrateProgress(), Target());
}

void HomeRunCrateUI::UpdateCrate()
{
    if (!IsServerReady())
        return;
    if (!m_homerun_crate_pack_img->GetSprite()) {
        const auto* visual = Tuning::crateVisual()->GetRewardVisuals(std::string(CrateFunctions::kHomeRun));
        m_homerun_crate_pack_img->SetSprite(LocalizationUtility::GetObjectTranslation<Sprite>(visual->spriteSmallLoc));
    }
    if (m_cached_progress < 0) {
        m_cached_progress = Progress();
        Display();
    }
    if (gamestate()->Crates().IsHomeRunCrateActive())
        RefreshCrateProgressInfo();
    else
        ShowCountdown();
}

void HomeRunCrateUI::ShowCountdown()
{
    StopAnimation();
    m_cached_progress = Progress();
    SetCrateCount();
    Display(COUNTDOWN, false);

    const NextCrate next = CrateAddCheck(CrateFunctions::kHomeRun);
    if (!next.isSlotAvailable)
        return;
    if (next.wait >= TimeSpan())
        return m_TimerText->SetTime(next.wait);
    ForceSetProgress();
    Display(COLLECTING, false);
}

void HomeRunCrateUI::RefreshCrateProgressInfo()
{
    if (Progress() == m_cached_progress)
        StopAnimation();
    else
        RenewProgressInfo();
}

void HomeRunCrateUI::RenewProgressInfo()
{
    const int progress = Progress();
    if (progress > m_cached_progress) {
        m_shouldStartAnimation = true;
        return;
    }
    // Pips may still be on their way when the crate is opened.
    const bool wasFull = m_cached_progress == Target() || m_shouldStartAnimation;
    if (progress != 0 || !wasFull)
        Log::Error("Wrong Progress Case");
    StopAnimation();
    m_cached_progress = progress;
    Display();
}

void HomeRunCrateUI::Display()
{
    const CrateFunctions crates = gamestate()->Crates();
    SetCrateCount();
    ForceSetProgress();
    Display(!crates.IsHomeRunCrateActive() ? COUNTDOWN
            : crates.CanOpenHomeRunCrate() ? READYTOCLAIM
                                           : COLLECTING,
            false);
}

void HomeRunCrateUI::Display(HomeRunPanelState state, bool cacheProgressAdjustment)
{
    const int shown = m_cached_progress + (cacheProgressAdjustment ? 1 : 0);
    m_HomeRunProgressMessage->SetProgress(shown, Target());
    SetHomeRunInfoMessage(state, Target() - shown);
    m_countDownButton->SetActive(state == COUNTDOWN);
    m_HomeRunProgressDisplay->Owner()->Parent()->SetActive(state == COLLECTING);
    m_crateReady->SetActive(state == READYTOCLAIM);
}

void HomeRunCrateUI::SetHomeRunInfoMessage(HomeRunPanelState state, int missing)
{
    if (!m_HomeRunInfoMessage)
        return;
    if (state != COLLECTING)
        return m_HomeRunInfoMessage->SetText(state == READYTOCLAIM ? Localization::Get("CRATE_CLAIM_MESSAGE") : "");
    m_HomeRunInfoMessage->SetFormat(Localization::Get("CRATE_HOMERUN_PROGRESS_MESSAGE"), missing,
                                    {this, [this, missing] { SetHomeRunInfoMessage(COLLECTING, missing); }});
}

void HomeRunCrateUI::SetCrateCount()
{
    const int count = gamestate()->Crates().CanOpenHomeRunCrate() ? 1 : 0;
    if (std::exchange(m_readyCount, count) != count)
        m_badge->Setup(count);
}

void HomeRunCrateUI::ForceSetProgress()
{
    if (m_counters.empty())
        m_HomeRunProgressDisplay->PopulateCount(Target(), [&](int, Ref<SceneObject> item) {
            m_counters.push_back(item->GetComponent<MatchCounterItem>());
        });
    for (int i = 0; i < std::ssize(m_counters); ++i) {
        m_counters[i]->SetCompleteState(i < m_cached_progress);
        m_counters[i]->HideEffects();
    }
}

void HomeRunCrateUI::DisplayAnimation()
{
    if (!m_shouldStartAnimation)
        return;
    MatchCounterItem& pip = *m_counters.at(m_cached_progress);
    // A long frame must skip no step.
    while (m_animationState < kCounted && m_animationProgress >= kSteps[m_animationState].end) {
        ++m_animationState;
        EnterAnimationStep(pip);
    }

    const AnimationStep& step = kSteps[m_animationState];
    const float share = InverseLerp(step.start, step.end, m_animationProgress);
    SetScale(pip, Lerp(step.scaleFrom, step.scaleTo, share));
    if (m_animationState == kCounted) {
        if (IsFillingLastPip() && m_animationProgress < step.end) {
            SetReadyAlpha(share);
        } else {
            StopAnimation();
            ++m_cached_progress;
            RefreshCrateProgressInfo();
        }
    }
    if (m_shouldStartAnimation)
        m_animationProgress += Clock::FrameTime();
}

void HomeRunCrateUI::EnterAnimationStep(MatchCounterItem& pip)
{
    auto& sounds = Tuning::menuAudio()->hubScreen;
    if (m_animationState == kSwell) {
        pip.SetCompleteState(true);
    } else if (m_animationState == kFlash) {
        pip.ShowingEffects();
        sounds.HRPackPip.Play();
    } else if (m_animationState == kCounted && IsFillingLastPip()) {
        SetCrateCount();
        Display(READYTOCLAIM, true);
        sounds.HRPackReadySting.Play();
    } else if (m_animationState == kCounted) {
        Display(COLLECTING, true);
    }
}

void HomeRunCrateUI::SetReadyAlpha(float alpha)
{
    m_crateReadyImage->SetAlpha(alpha);
    m_crateReadyText->SetAlpha(alpha);
}

void HomeRunCrateUI::StopAnimation()
{
    if (!std::exchange(m_shouldStartAnimation, false))
        return;
    m_animationProgress = 0;
    m_animationState = kShrink;
    SetScale(*m_counters.at(m_cached_progress), 1);
    SetReadyAlpha(1);
}
