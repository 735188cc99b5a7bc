#pragma once

#include "client/ui/crates/slots/CrateUIBase.h"
#include "engine/data/Marks.h"

namespace engine {
class Graphic;
class Image;
class Text;
} // namespace engine

class FormattedIntText;
class ItemPanel;
class MatchCounterItem;
class PipWidget;
class ProgressText;
class TimerText;

// The crate that home runs fill, one pip after another: the template HomeRunCrate. It works while the hub is on top.
class HomeRunCrateUI : public HomeRunCrateUIBase {
public:
    enum class HomeRunPanelState { COUNTDOWN, COLLECTING, READYTOCLAIM };

    void OpenCrate(const RewardCallback&);
    static std::string GetCrateSpriteAsset();
    void UpdateCrate();
    void OnPressed();

    static void MarkFields(Marks<HomeRunCrateUI>&);

private:
    void OnUpdate() override;

    static int Target();
    static int Progress();
    void ShowCountdown();
    void RefreshCrateProgressInfo();
    void RenewProgressInfo();

    void Display();
    // With the adjustment, the pip that is being animated counts as filled.
    void Display(HomeRunPanelState, bool cacheProgressAdjustment);
    void SetHomeRunInfoMessage(HomeRunPanelState, int missing);
    void SetCrateCount();
    void ForceSetProgress();

    void DisplayAnimation();
    void EnterAnimationStep(MatchCounterItem& pip);
    bool IsFillingLastPip() const { return m_cached_progress + 1 == Target(); }
    void SetReadyAlpha(float);
    void StopAnimation();

    Ref<TimerText> m_TimerText;
    Ref<ProgressText> m_HomeRunProgressMessage;
    Ref<FormattedIntText> m_HomeRunInfoMessage;
    // Its parent is the progress bar.
    Ref<ItemPanel> m_HomeRunProgressDisplay;
    Ref<SceneObject> m_crateReady;
    Ref<Text> m_crateReadyText;
    Ref<Graphic> m_crateReadyImage;
    Ref<SceneObject> m_countDownButton;
    Ref<PipWidget> m_badge;
    Ref<Image> m_homerun_crate_pack_img;

    int m_readyCount = -1;
    // The home runs that show as filled; -1 before the first update.
    int m_cached_progress = -1;
    std::vector<Ref<MatchCounterItem>> m_counters;
    bool m_shouldStartAnimation = false;
    float m_animationProgress = 0;
    size_t m_animationState = 0;

    BOOST_DESCRIBE_CLASS(HomeRunCrateUI, (HomeRunCrateUIBase), (OnPressed), (),
                         (m_TimerText, m_HomeRunProgressMessage, m_HomeRunInfoMessage, m_HomeRunProgressDisplay,
                          m_crateReady, m_crateReadyText, m_crateReadyImage, m_countDownButton, m_badge,
                          m_homerun_crate_pack_img))
};
