/*
 * Builds and moves the two halves of the board: pegs that grow and shrink on rows fanned out from
 * the launcher, and a strip of prize targets that slides to the right without end. Targets and
 * prizes share their indices, while a duplicate of the rightmost target fills the gap on the left.
 * The strip runs while m_playing is set and stops in place when it is cleared.
 */
#include "client/audio/GameplayAudioEvents.h"
#include "client/rules/core/random/sysRandom.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/progress/PrizeDisplay.h"
#include "client/ui/modes/pegball/PegballScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Enum.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Clock.h"
#include "engine/physics/FlatCollider.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using SystemRandomExtensions::NextFloat;

namespace {

// By the number of pegs in a row: a short row keeps away from the sides.
constexpr std::pair<int, float> kColAdjustments[] = {{1, 0.5f}, {2, 0.8f}, {3, 0.8333333f}};

// From 0 for the first to 1 for the last: index 2 of 5 gives 0.5. A single item gives 0, as the
// divisor is kept at 1 or more.
float Share(int index, int count)
{
    return static_cast<float>(index) / static_cast<float>(std::max(1, count - 1));
}

void CalculatePegCollider(const RectTransform& peg)
{
    const Ref<CapsuleArea> capsule = peg.GetComponent<CapsuleArea>();
    const Vector2 size = peg.SizeDelta();
    // The capsule ends level with the peg's top but begins 10 above its foot: a height of 100
    // gives a capsule of 90 centred at 55, from 10 to 100.
    capsule->offset = {0, size.y * 0.5f + 5};
    capsule->size = {size.x * 0.72f, size.y - 10};
}

float LeftEdge(const Ref<RectTransform>& target)
{
    return target->AnchoredPosition().x;
}

} // namespace

void PegballScreen::SetPegs()
{
    const float restingHeight = m_pegTemplate->GetRectTransform()->SizeDelta().y;
    for (int row = 0; row < std::ssize(m_tuning.Pegs); ++row)
        for (int column = 0; column < m_tuning.Pegs[row]; ++column) {
            const Ref<RectTransform> peg = Instantiate(m_pegTemplate, m_pegArea->Owner())->GetRectTransform();
            // Height, position and delay are drawn in this order for each peg; another order would
            // give another board for the same seed.
            const float raise = NextFloat(m_rng, m_tuning.MinPegHeight, m_tuning.MaxPegHeight);
            peg->SetAnchoredPosition(DrawPegPosition(row, column));
            const float delay = NextFloat(m_rng, m_tuning.MinPegDelay, m_tuning.MaxPegDelay);
            m_pegs.push_back({peg, StartRoutine(Pulse(peg, restingHeight * raise, 0.5f / m_tuning.PegSpeed, delay))});
        }

    // The lower ones stand in front.
    SortBy(m_pegs, [](const Peg& peg) { return -peg.rect->AnchoredPosition().y; });
    for (const Peg& peg : m_pegs)
        peg.rect->Owner()->MoveToLast();
}

// Rows fan out from the launcher, and the outer ones wander most.
Vector2 PegballScreen::DrawPegPosition(int row, int column)
{
    const auto columns = static_cast<int>(m_tuning.Pegs[row]);
    const float outwards = Share(row, static_cast<int>(m_tuning.Pegs.size()));
    // The first row has no jitter. In the last, a tuned jitter of 0.2 gives 0.1: the row sits at
    // 0.9 and wanders by at most 0.1, which keeps it within 0 to 1.
    const float jitter = m_tuning.PegPlacementJitter * outwards * 0.5f;
    const Vector2 wander = SystemRandomExtensions::InsideUnitCircle(m_rng) * jitter;
    const float rowPos = Lerp(jitter, 1 - jitter, outwards) + wander.y;
    float colPos = Lerp(jitter, 1 - jitter, Share(column, columns)) + wander.x;
    // A spread of 0.8 squeezes 0 to 1 into 0.2 to 0.8. A lone peg's 0.5 puts it in the middle,
    // whatever was drawn.
    for (const auto& [count, spread] : kColAdjustments)
        if (count == columns)
            colPos = Lerp(1 - spread, spread, colPos);

    const Vector2 direction =
        Rotated({0, 1}, Lerp(-m_tuning.MaxPegPlacementAngle, m_tuning.MaxPegPlacementAngle, colPos));
    const float tallestPeg = m_pegTemplate->GetRectTransform()->SizeDelta().y * m_tuning.MaxPegHeight;
    const float distance = Lerp(std::abs(m_pegArea->AnchoredPosition().y) + m_tuning.MinPegPlacementDistance,
                                m_pegArea->Size().y - tallestPeg, rowPos);
    // At 60 degrees from upright this is 2, which takes the peg back onto a straight row. A
    // circularization of 0 keeps that row, and 1 leaves an arc of equal distance.
    const float ontoStraightRow = 1 / std::abs(direction.y);
    return direction * (distance * Extrapolate(ontoStraightRow, 1.f, m_tuning.PegCircularization));
}

Routine PegballScreen::Pulse(Ref<RectTransform> peg, float height, float seconds, float delay)
{
    // Read before the entrance tween starts the peg from 0, for this is the height it returns to.
    const float restingHeight = peg->SizeDelta().y;
    CalculatePegCollider(*peg);
    co_await Tweens::SizeDelta(peg, Axes::Y(0), 0.5f).From().With(Ease::OutExpo);
    while (true)
        for (int half = 0; half < 2; ++half) {
            co_await Seconds{delay};
            const Tween change = Tweens::SizeDelta(peg, Axes::Y(half == 0 ? height : restingHeight), seconds)
                                     .With(Ease::Linear)
                                     .OnStep([peg] { CalculatePegCollider(*peg); });
            co_await change;
        }
}

void PegballScreen::StopPegs()
{
    for (const Peg& peg : m_pegs) {
        // The routine goes first, as it is what would start the next tween.
        peg.pulse.Stop();
        Tweens::KillAll(peg.rect);
        peg.rect->SetLocalScale({1, 1, 1});
    }
}

// Answers their entrance.
Sequence PegballScreen::SetPrizeTargets()
{
    const auto sizeOf = [this](const Reward& prize) { return m_tuning.UseSizes ? prize.size : 1; };
    float total = 0;
    for (const Reward& prize : m_rewards)
        total += sizeOf(prize);

    const Vector2 window = m_targetMask->Size();
    m_targetContainer->SetSizeDelta(window);
    m_targetContainer->SetAnchoredPosition({});
    const Sequence entrance = Tweens::NewSequence().Wait(0.5f);
    float left = 0;
    for (const Reward& prize : m_rewards) {
        const Ref<RectTransform> target = Instantiate(m_targetTemplate, m_targetContainer->Owner())->GetRectTransform();
        // With sizes 1, 1 and 2 in a window 400 wide, the targets are 100, 100 and 200 wide and
        // together fill it exactly.
        const Vector2 size{sizeOf(prize) / total * window.x, window.y};
        target->Owner()->SetName(Format("{0}_{1}_{2}", prize.type, prize.item, prize.amount));
        target->SetSizeDelta(size);
        target->SetAnchoredPosition({left, size.y});
        const Ref<BoxArea> area = target->GetComponent<BoxArea>();
        area->offset = {size.x * 0.5f, -size.y * 0.5f};
        area->size = size;
        m_targets.push_back(target);
        left += size.x;

        entrance.Call([] { Tuning::gameplayAudioEvents()->doorRefreshSingleDoor.Play(); })
            .Append(Tweens::MoveAnchored(target, Axes::Y(0), 0.1334f));
    }
    ShowPrizes();
    return entrance.Wait(0.5f);
}

void PegballScreen::ShowPrizes()
{
    // A later state must keep the prizes in the order of the targets. If it had fewer of them,
    // at() would throw.
    for (size_t i = 0; i < m_targets.size(); ++i)
        SetupTarget(m_targets[i], m_rewards.at(i));
    if (m_duplicate)
        SetupTarget(m_duplicate, m_rewards.at(EndTarget()));
}

void PegballScreen::SetupTarget(Ref<RectTransform> target, const Reward& reward) const
{
    const std::optional<GachaItemType> type = TryParseEnum<GachaItemType>(reward.type);
    if (!type)
        return Log::Error(Format("Reward type '{0}' is invalid.", reward.type));

    const Ref<PrizeDisplay> display = target->Owner()->GetComponentInChildren<PrizeDisplay>();
    const Ref<Text> amount = display->AmountText();
    Tweens::KillAll(amount->GetTransform());
    amount->GetTransform()->SetLocalScale({1, 1, 1});
    // This compares with the old text, so it has to come before Setup. A raise from 100 to 150
    // pops, and a text that is no number counts as lower and pops too.
    if (m_playing && TryParseNumber<int>(amount->GetText()) < reward.amount)
        Tweens::Scale(amount->GetTransform(), 1.5f, 0.2f).From();
    display->Setup(*type, reward.item, gamestate(), reward.amount, true, "{0}");
}

// The index of the one furthest to the right.
int PegballScreen::EndTarget() const
{
    return static_cast<int>(std::ranges::max_element(m_targets, {}, LeftEdge) - m_targets.begin());
}

Routine PegballScreen::SlidePrizeTargets()
{
    // A window of 600 with 6 targets and a tuned speed of 2 gives 200 a second, or two average
    // targets.
    const float speed = m_targetMask->Size().x / static_cast<float>(m_targets.size()) * m_tuning.TargetSpeed;
    while (true) {
        const Ref<RectTransform> end = m_targets.at(EndTarget());
        const float length = end->Size().x;
        m_duplicate = Instantiate(end, m_targetContainer->Owner());
        m_duplicate->SetAnchoredPosition({-length, 0});
        // It may have been copied in the middle of a pop.
        SetupTarget(m_duplicate, m_rewards.at(EndTarget()));

        while (LeftEdge(m_targetContainer) <= length) {
            co_await NextFrame{};
            // Leaving before the next move keeps the strip where the ball met it, with the
            // duplicate still there for HitTarget to recognise.
            if (!m_playing)
                co_return;
            m_targetContainer->SetAnchoredPosition({LeftEdge(m_targetContainer) + speed * Clock::FrameTime(), 0});
        }
        WrapTargets(end);
    }
}

// The end target takes the duplicate's place, and the strip jumps back without anything seeming to move.
void PegballScreen::WrapTargets(Ref<RectTransform> end)
{
    const float length = end->Size().x;
    // With a length of 100 and the strip at 103, the strip goes back to 3, so the overshoot is not
    // lost. A target at 50 was seen at 153 and still is, at 150 plus 3. The end target goes to 0,
    // and is seen at 3 just as the duplicate was.
    for (const Ref<RectTransform>& target : m_targets)
        target->SetAnchoredPosition({target == end ? 0 : LeftEdge(target) + length, 0});
    m_targetContainer->SetAnchoredPosition({LeftEdge(m_targetContainer) - length, 0});
    m_duplicate->Owner()->Destroy();
}
