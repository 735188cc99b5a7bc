#include "client/match/presentation/hud/MatchPopups.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/PanelMotion.h"
#include "engine/base/Finally.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(OpponentAtBatPopup);
REGISTER_CLASS(MatchSwapSidesBannerPopup);
REGISTER_CLASS(MatchBannerPopup);

namespace {

constexpr float kPopupSlideSeconds = 0.25f;

Routine Hold(float seconds)
{
    co_await Seconds{seconds};
}

void Flare(Ref<Transform> decoration, float speed)
{
    decoration->Owner()->SetActive(true);
    PanelMotion::Punch(decoration, 0.2f, 0.5f / speed);
    Tweens::RotateLocal(decoration, {0, 0, 60}, 2.25f / speed).By();
}

} // namespace

void OpponentAtBatPopup::ShowOpponentAtBat()
{
    if (!m_connectionAlert)
        TryPopup(m_opponentNameText, "HUD_OPPONENTS_TURN", Hold(0.75f), {this, &OpponentAtBatPopup::ShowAlert});
}

void OpponentAtBatPopup::AssertConnectionAlert(bool localConnectionIsAtFault)
{
    if (m_connectionAlert) {
        m_connectionAlert = localConnectionIsAtFault == m_localConnectionAtFault;
        return;
    }
    m_connectionAlert = true;
    m_localConnectionAtFault = localConnectionIsAtFault;
    ShowAlert();
}

void OpponentAtBatPopup::ShowAlert()
{
    if (!m_connectionAlert)
        return;
    // One that is raised while the last one slides out would else never be seen.
    const Callback<> showNext{this, &OpponentAtBatPopup::ShowAlert};
    if (m_localConnectionAtFault)
        TryPopup(PlayerNameText, "PVP_ATTEMPTING_REJOIN", WhileAlerted(true), showNext);
    else
        TryPopup(m_opponentNameText, "PVP_WAITING_REJOIN", WhileAlerted(false), showNext);
}

Routine OpponentAtBatPopup::WhileAlerted(bool blamesLocal)
{
    co_await Until([&] { return !m_connectionAlert || m_localConnectionAtFault != blamesLocal; });
}

bool OpponentAtBatPopup::TryPopup(const std::string& name, std::string_view descriptionTerm, Routine whileHolding,
                                  Callback<> onComplete)
{
    if (m_inUse || !IsActiveAndEnabled() || IsBeingDestroyed())
        return false;
    nameText->SetText(PlainText(name));
    descriptionText->SetText(Localization::Get(descriptionTerm));
    StartRoutine(Popup(std::move(whileHolding), onComplete));
    return true;
}

Routine OpponentAtBatPopup::Popup(Routine whileHolding, Callback<> onComplete)
{
    m_inUse = true;
    const Ref<OpponentAtBatPopup> self = this;
    const Finally cleanUp([&] {
        if (!self || !containerTransform)
            return;
        Tweens::KillAll(containerTransform);
        SetPopupPosition(OutX());
        m_inUse = false;
        onComplete();
    });

    Tweens::MoveAnchored(containerTransform, Axes::X(0), kPopupSlideSeconds);
    co_await Seconds{kPopupSlideSeconds};
    co_await std::move(whileHolding);
    Tweens::MoveAnchored(containerTransform, Axes::X(OutX()), kPopupSlideSeconds);
    co_await Seconds{kPopupSlideSeconds};
}

float OpponentAtBatPopup::OutX() const
{
    return 2 * containerTransform->Size().x;
}

void OpponentAtBatPopup::SetPopupPosition(float x)
{
    containerTransform->SetAnchoredPosition({x, containerTransform->AnchoredPosition().y});
}

void MatchSwapSidesBannerPopup::Setup(const std::string& playerName, const std::string& opponentName,
                                      bool playerBatFirst)
{
    ForceOut();
    playerNameText->SetText(PlainText(playerName));
    opponentNameText->SetText(PlainText(opponentName));
    UpdateState(playerBatFirst);
    MoveToRows(playerBatFirst, 0);
}

void MatchSwapSidesBannerPopup::ShowSwapSides(bool playerAtBat, bool isFirstTurn)
{
    ForceOut();
    UpdateState(playerAtBat);
    if (Owner()->IsActiveInHierarchy())
        StartRoutine(SwapSides(playerAtBat, isFirstTurn));
}

void MatchSwapSidesBannerPopup::UpdateState(bool playerBatting)
{
    (playerBatting ? playerSideText : opponentSideText)->SetText(Localization::Get("BATTING_TEXT"));
    (playerBatting ? opponentSideText : playerSideText)->SetText(Localization::Get("PITCHING_TEXT"));
}

void MatchSwapSidesBannerPopup::ForceOut()
{
    SlidePlates(OutDistance(), 0);
    glow->Owner()->SetActive(false);
    spinner->Owner()->SetActive(false);
}

Routine MatchSwapSidesBannerPopup::SwapSides(bool playerAtBat, bool isFirstTurn)
{
    const auto timing = gamestate()->Game().SwapSide();
    UpdateState(isFirstTurn ? playerAtBat : !playerAtBat);
    SlidePlates(0, timing.SlideIn);
    co_await Seconds{timing.SlideIn};

    Flare(glow, timing.AnimationSpeed);
    if (!isFirstTurn)
        co_await ChangeRows(playerAtBat, timing.AnimationSpeed);
    co_await Seconds{1.25f / timing.AnimationSpeed};

    Tweens::Scale(glow, 0, timing.SlideOut);
    SlidePlates(OutDistance(), timing.SlideOut);
    co_await Seconds{timing.SlideOut};
    ForceOut();
}

Routine MatchSwapSidesBannerPopup::ChangeRows(bool playerAtBat, float speed)
{
    const float beat = 0.25f / speed;
    co_await Seconds{beat};
    Flare(spinner, speed);
    co_await Seconds{beat};

    // The plates give way to each other, and their labels turn over meanwhile.
    MoveToRows(playerAtBat, 2 * beat);
    SlidePlates(200, beat);
    Tweens::Scale(spinner, 0, beat);
    StretchSideTexts(0, beat);
    co_await Seconds{beat};

    UpdateState(playerAtBat);
    StretchSideTexts(1, beat);
    SlidePlates(0, 2 * beat);
    co_await Seconds{beat};
}

void MatchSwapSidesBannerPopup::MoveToRows(bool playerAtBat, float seconds)
{
    const Ref<RectTransform> batting = playerAtBat ? playerContainerTransform : opponentContainerTransform;
    const Ref<RectTransform> pitching = playerAtBat ? opponentContainerTransform : playerContainerTransform;
    Tweens::MoveLocal(batting, Axes::Y(battingTransform->LocalPosition().y), seconds);
    Tweens::MoveLocal(pitching, Axes::Y(pitchingTransform->LocalPosition().y), seconds);
}

void MatchSwapSidesBannerPopup::SlidePlates(float distance, float seconds)
{
    Tweens::MoveAnchored(playerContainerTransform, Axes::X(-distance), seconds);
    Tweens::MoveAnchored(opponentContainerTransform, Axes::X(distance), seconds);
}

void MatchSwapSidesBannerPopup::StretchSideTexts(float scale, float seconds)
{
    for (const Ref<Text>& label : {playerSideText, opponentSideText})
        Tweens::Scale(label->GetTransform(), Axes::X(scale), seconds);
}

float MatchSwapSidesBannerPopup::OutDistance() const
{
    return 2 * playerContainerTransform->Size().x;
}

void MatchBannerPopup::MarkFields(Marks<MatchBannerPopup>& marks)
{
    marks[&MatchBannerPopup::glow].EmptyByDefault();
}

void MatchBannerPopup::ShowBanner(const std::string& title1Text, const std::string& title2Text, float showDuration)
{
    m_showBannerRoutine.Stop();
    ForceOut();
    if (!title1Text.empty())
        title1->SetText(title1Text);
    if (!title2Text.empty())
        title2->SetText(title2Text);
    m_showBannerRoutine = StartRoutine(Present(showDuration));
}

void MatchBannerPopup::ForceOut()
{
    Tweens::KillAll(banner);
    banner->SetPosition(outTransform->Position());
    if (glow)
        glow->Owner()->SetActive(false);
}

Routine MatchBannerPopup::Present(float showDuration)
{
    banner->Owner()->SetActive(true);
    Tweens::Move(banner, inTransform->Position(), kPopupSlideSeconds);
    co_await Seconds{kPopupSlideSeconds};

    if (glow)
        Flare(glow, 1);
    co_await Seconds{showDuration};

    Tweens::Move(banner, outTransform->Position(), kPopupSlideSeconds);
    if (glow)
        Tweens::Scale(glow, 0, kPopupSlideSeconds);
    co_await Seconds{kPopupSlideSeconds};
    ForceOut();
}
