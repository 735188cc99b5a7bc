/*
 * Runs one game from opening to payout. StartGame asks the rules for a game, builds the board and
 * opens play; HitBall launches the ball, whose contacts lead to HitPeg and finally to HitTarget,
 * which claims the prize and has EndGame present it. m_playing lets contacts count and the strip
 * move, a visible play button means that the ball has not been hit yet, and m_hasWon keeps the
 * player from leaving during the presentation. A filled m_uid marks a game that closing has to
 * cancel.
 */
#include "client/ui/modes/pegball/PegballScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/backend_kit/Plugin.h"
#include "client/common/BehaviourExtensions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/hub/HubScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

REGISTER_CLASS(PegballScreen);

using GameServer::GrantedRewards;
using RectTransformExtension::DestroyChildren;

namespace {

constexpr float kArrowAngleCenter = 90;
constexpr Vector3 kDefaultBatAngle{0, 0, 15};
constexpr Vector3 kSwungBatAngle{0, 0, 195};
constexpr int kHighestPegNote = 7;

float Sign(float value)
{
    return value >= 0 ? 1 : -1;
}

// The id of a debug game has a "d" in front.
int32_t SeedOf(std::string_view uid)
{
    // Both "d123" and "123" give 123, and an id that is no number gives 0.
    return TryParseNumber<int32_t>(uid.substr(uid.starts_with('d') ? 1 : 0)).value_or(0);
}

} // namespace

void PegballScreen::Show(bool debug)
{
    if (const Ref<PegballScreen> screen = Open())
        screen->m_debug = debug;
}

void PegballScreen::OnWake()
{
    m_ball->GetComponent<Collider>()->onTriggerEnter.Add(this, &PegballScreen::OnBallEnterTrigger);
}

void PegballScreen::OnOpen()
{
    GameMenu::OnOpen();
    Reset();
    StartRoutine(StartGame());
    audioEvents()->CheckAndStopMenuMusic();
    m_ambience.Play();
    audioEvents()->pegballMiniGame.enterOrganSting.Play();
}

void PegballScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    // A screen that covered this one has ended its game.
    if (m_uid.empty())
        BehaviourExtensions::Yield(this, &Close);
}

void PegballScreen::OnClose()
{
    GameMenu::OnClose();
    m_playing = false;
    m_entrance.Kill();
    // The id is emptied along with the call, so a game is cancelled once, and one that Claim has
    // already ended is not cancelled at all.
    if (!m_uid.empty())
        Plugin::CallQSDKFunction("Command_Cancel_Pegball", std::exchange(m_uid, {}));
    m_ambience.Stop();
}

// The ball is on its way, or its prize is being presented.
void PegballScreen::OnBackPressed()
{
    const bool isFlying = m_playing && !m_playButton->IsActiveSelf();
    if (!isFlying && !m_hasWon)
        GameMenu::OnBackPressed();
}

void PegballScreen::OnApplicationPaused(bool paused)
{
    GameMenu::OnApplicationPaused(paused);
    // A prize that is being presented can wait.
    if (paused && !m_hasWon)
        Close();
}

void PegballScreen::Reset()
{
    // Tweens left from an earlier game would go on turning and scaling these parts after they are
    // put back below.
    for (const Ref<RectTransform>& part : {m_arrow, m_bat, m_wheel, m_ball->GetRectTransform()})
        Tweens::KillAll(part);
    m_tuning = *gamestate()->MinigamesTuning().Pegball;

    m_playButton->SetActive(false);
    m_celebration->SetActive(false);
    m_arrow->Owner()->SetActive(false);
    m_arrow->SetLocalEulerAngles({0, 0, kArrowAngleCenter});
    m_bat->SetLocalEulerAngles(kDefaultBatAngle);
    m_wheel->SetLocalEulerAngles({});
    m_ball->SetVelocity({});
    m_ball->GetRectTransform()->SetAnchoredPosition(m_arrow->AnchoredPosition());
    m_ball->GetTransform()->SetLocalScale({0.7f, 0.7f, 0.7f});

    for (const Ref<RectTransform>& holder : {m_pegArea, m_targetContainer, m_prizeStand})
        DestroyChildren(holder->Owner());
    m_pegs.clear();
    m_targets.clear();
    m_hasWon = false;
}

// A refusal changes nothing.
void PegballScreen::InitGameState(const QSDK::JSONNode& state)
{
    if (!state || !state.HasKey("UID"))
        return;
    m_uid = state["UID"].GetString();
    m_hits = state.HasKey("Hits") ? state["Hits"].ToInt() : 0;
    // Peg hits come through here too and seed the generator afresh, which no longer matters once
    // the board is drawn.
    m_rng = StandardGenerator(SeedOf(m_uid));
    m_rewards = state["Rewards"].ToObject<std::vector<Reward>>();
}

Routine PegballScreen::StartGame()
{
    // The opening is over by then, so a refusal may close the screen.
    co_await EndOfFrame{};
    InitGameState(
        Plugin::CallQSDKFunction(m_debug ? "Command_DEBUG_Start_Pegball" : "Command_Start_Pegball").GetJSONNode());
    // Still empty after a refusal, since OnClose and Claim both leave it so.
    if (m_uid.empty()) {
        Close();
        GenericPopupScreen::Show("PEGBALL_NO_GAMES_POPUP_TITLE", "PENNANT_RACE_MORE_GAME_TOMORROW_TEXT", true, false);
        co_return;
    }

    // The board of a game's id begins with the second draw.
    m_rng.Next();
    m_entrance = SetPrizeTargets();
    SetPegs();
    co_await m_entrance;

    // Set before the strip starts, as that routine ends once it finds this false, and after the
    // prizes were first shown, so that their amounts do not pop.
    m_playing = true;
    StartRoutine(SlidePrizeTargets());
    m_playButton->SetActive(true);
    SwingArrow();
    Tweens::RotateLocal(m_wheel, {0, 0, 360}, m_tuning.TargetSpeed * 4).FullTurns().With(Ease::Linear).Forever();
}

void PegballScreen::SwingArrow()
{
    const auto turnTo = [this](float side, float seconds) {
        const Vector3 angles{0, 0, kArrowAngleCenter + side * m_tuning.MaxArrowAngle};
        return Tweens::RotateLocal(m_arrow, angles, seconds / m_tuning.ArrowSpeed).With(Ease::Linear);
    };
    m_arrow->Owner()->SetActive(true);
    // The first turn covers half the way in half the time, so the pace is even. With a largest
    // angle of 40 and a speed of 1, the arrow goes from 90 to 130 in 0.25 seconds, then between
    // 130 and 50 in 0.5 each way.
    turnTo(1, 0.25f).OnComplete(this, [turnTo] { turnTo(-1, 0.5f).Forever(Looping::BackAndForth); });
}

void PegballScreen::HitBall()
{
    if (!m_playing || !m_playButton->IsActiveSelf())
        return;
    m_playButton->SetActive(false);
    // The arrow keeps the angle it had when its tween is killed. Its right side, which points
    // straight up at 90 degrees, gives the direction of the shot.
    Tweens::KillAll(m_arrow);
    m_arrow->Owner()->SetActive(false);

    m_ball->AddImpulse(m_arrow->Right().XY() * (m_tuning.BallSpeed * Screen::kDotsPerInch));
    m_ball->Owner()->GetComponentInChildren<Particles>()->Play();
    Tweens::Scale(m_ball->GetTransform(), 1, 0.2f);
    Tweens::RotateLocal(m_bat, kSwungBatAngle, 0.1f).FullTurns().With(Ease::OutExpo);
    audioEvents()->pegballMiniGame.ballHit.Play();
}

void PegballScreen::OnBallEnterTrigger(const Contact& contact)
{
    if (!m_playing)
        return;
    // The parent tells what was hit, so pegs and targets have to be direct children of their
    // holders.
    const Ref<SceneObject> holder = contact.other->Owner()->Parent();
    if (holder == m_targetContainer->Owner())
        HitTarget(contact.other->GetRectTransform());
    else if (holder == m_pegArea->Owner())
        HitPeg(contact.other);
}

void PegballScreen::HitPeg(Ref<Collider> collider)
{
    // This comes first, as the prizes and the note below depend on the new state. After a refusal
    // the ball bounces all the same, with the amounts unchanged.
    InitGameState(Plugin::CallQSDKFunction("Command_Hit_Pegball_Peg", m_uid).GetJSONNode());
    ShowPrizes();

    const Ref<RectTransform> peg = collider->GetRectTransform();
    const Vector2 toPeg = peg->AnchoredPosition() - m_ball->GetRectTransform()->AnchoredPosition();
    // The peg's side decides only while the ball moves sideways at less than 1: a velocity of 0.4
    // with -1 gives -0.6 and so -1, while 3 with -1 gives 2 and so 1.
    const float side = Sign(m_ball->Velocity().x + Sign(SignedAngle(kUp.XY(), toPeg)));
    const float restingHeight = m_pegTemplate->GetRectTransform()->SizeDelta().y;
    // The peg's height at this moment picks the angle. With a resting height of 100 and a largest
    // factor of 1.5, a height of 125 is halfway, and so is the angle.
    const float tallness = InverseLerp(restingHeight, restingHeight * m_tuning.MaxPegHeight, peg->SizeDelta().y);
    const float angle = Lerp(m_tuning.MinPegBounceAngle, m_tuning.MaxPegBounceAngle, tallness);
    // The old velocity is dropped, so the ball leaves with the impulse of the launch, whatever
    // speed it had left.
    m_ball->SetVelocity({});
    m_ball->AddImpulse(Rotated(kUp.XY(), side * angle) * (m_tuning.BallSpeed * Screen::kDotsPerInch));

    // From here on the peg cannot be hit a second time.
    collider->SetEnabled(false);
    std::ranges::find(m_pegs, peg, &Peg::rect)->pulse.Stop();
    Tweens::KillAll(peg);
    Tweens::Scale(peg, 1.5f, 0.2f).From();
    peg->GetComponent<Graphic>()->SetColor(m_litColor);
    peg->Owner()->GetComponentInChildren<Particles>()->Play();
    // The first hit plays 0, and the eighth and later ones play 7.
    const auto note = static_cast<float>(Clamp(m_hits - 1, 0, kHighestPegNote));
    audioEvents()->pegballMiniGame.pegHitparameter.PlayWithParam("PegCounter", note);
}

void PegballScreen::HitTarget(Ref<RectTransform> target)
{
    m_playing = false;
    m_hasWon = true;
    m_ball->SetVelocity({});
    m_ball->Owner()->GetComponentInChildren<Particles>()->Stop();
    Tweens::Scale(m_ball->GetTransform(), 0, 0.3f).With(Ease::InBack);
    audioEvents()->pegballMiniGame.walltargetHit.Play();
    // The claim is made before the routine starts. The duplicate is not in m_targets, so it counts
    // as the target it copies, which is still the rightmost.
    StartRoutine(EndGame(target, Claim(target == m_duplicate ? EndTarget() : IndexOf(m_targets, target))));
}

// At once, so that nothing can happen to the prize while it is presented.
std::optional<GrantedRewards> PegballScreen::Claim(int targetIndex)
{
    const std::string uid = std::exchange(m_uid, {});
    const auto rewards =
        GrantedRewards::FromJSONNode(Plugin::CallQSDKFunction("Command_End_Pegball", uid, targetIndex).GetJSONNode());
    if (rewards)
        Analytics::pegballRewards(*rewards);
    return rewards;
}

Routine PegballScreen::EndGame(Ref<RectTransform> target, std::optional<GrantedRewards> rewards)
{
    target->GetComponent<Graphic>()->SetColor(m_litColor);
    StopPegs();
    Tweens::KillAll(m_wheel);
    co_await Seconds{0.2f};
    audioEvents()->pegballMiniGame.crowdReact.Play();
    co_await Seconds{0.2f};

    m_celebration->SetActive(true);
    const Ref<RectTransform> prize = LiftOut(target);
    Tweens::Scale(prize, 2, 0.5f);
    co_await Tweens::Move(prize, m_prizeStand->Position(), 0.5f);
    co_await Seconds{0.5f};

    Tweens::PunchScale(prize, 0.26666668f, 0.1f);
    // Without rewards nothing is presented, but the screen goes on to close just the same.
    if (rewards)
        co_await HeaderPanelWidget::PresentCurrencyChange(*rewards, m_prizeStand->Position(), false);
    co_await Seconds{0.3f};

    if (!m_debug && HubScreen::s_InstanceExists())
        HubScreen::QueueShowAction([] { HubScreen::Instance()->StartPegball(false); }, true);
    Close();
}

// A copy takes its place, free of the strip's window.
Ref<RectTransform> PegballScreen::LiftOut(Ref<RectTransform> target) const
{
    const Ref<RectTransform> copy = Instantiate(target, m_prizeStand->Owner());
    // The pivot goes to the middle first, so that the copy lands on the target's centre and then
    // grows from there.
    copy->SetPivot({0.5f, 0.5f});
    copy->SetPosition(target->PointToWorld(WithZ(target->GetRect().Center())));
    target->Owner()->SetActive(false);
    return copy;
}
