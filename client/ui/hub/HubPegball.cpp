#include "client/backend_kit/Plugin.h"
#include "client/common/BehaviourExtensions.h"
#include "client/common/CoroutineManager.h"
#include "client/rules/core/Registry.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/tuning/MinigamesTuningData.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/modes/pegball/PegballScreen.h"
#include "client/ui/store/videos/RewardedVideo.h"

using namespace GameServer;

namespace {

// Not a routine of the hub, since the player may have turned to another page under the question.
Routine PegballAd()
{
    // The question must have closed, since the same popup tells of a missing video.
    co_await NextFrame{};
    RewardedVideo::Show("PegballBonusGame", [] {
        Plugin::CallQSDKFunction("Command_Add_VideoReward", "Pegball");
        PegballScreen::Show(false);
    });
}

} // namespace

void HubScreen::SetupPegballButton()
{
    m_pegballCountdown.Stop();
    m_pegballButton->Owner()->SetActive(gamestate()->MinigamesTuning().Pegball->Enabled);
    if (!m_pegballButton->Owner()->IsActiveSelf())
        return;
    const bool isFree = gamestate()->IsFreePegballGameAvailable();
    const bool isAvailable = isFree || gamestate()->IsBonusPegballGameAvailable();
    m_pegballButton->ApplyOverride(!isAvailable);
    m_pegballAvailable->SetActive(isAvailable);
    m_pegballVideo->SetActive(isAvailable && !isFree && !gamestate()->IsVideoRewardPegballGameAvailable());
    m_pegballTimer->Owner()->Parent()->SetActive(!isAvailable);
    if (!isAvailable)
        m_pegballCountdown = StartRoutine(PegballCountdown());
}

Routine HubScreen::PegballCountdown()
{
    const DateTime nextGame = Registry::minigame_manager.Call("get_remaining_time", "Pegball").GetDate();
    for (bool isDue = false; !isDue;) {
        const TimeSpan left = std::max(nextGame - ServerTime::UtcNow(), TimeSpan());
        isDue = left == TimeSpan();
        m_pegballTimer->SetTime(left);
        co_await RealSeconds{1};
    }
    BehaviourExtensions::Yield(this, [this] { SetupPegballButton(); });
}

void HubScreen::StartPegball(bool showNoGamesPopup)
{
    if (gamestate()->IsFreePegballGameAvailable() || gamestate()->IsVideoRewardPegballGameAvailable())
        PegballScreen::Show(false);
    else if (gamestate()->IsBonusPegballGameAvailable())
        GenericPopupScreen::OkCancelDialog("PEGBALL_AD_POPUP_TITLE", "PEGBALL_AD_POPUP_MESSAGE",
                                           [] { CoroutineManager::StartCoroutine(PegballAd()); }, {});
    else if (showNoGamesPopup)
        GenericPopupScreen::Show("PEGBALL_NO_GAMES_POPUP_TITLE", "PENNANT_RACE_MORE_GAME_TOMORROW_TEXT", true, false);
}
