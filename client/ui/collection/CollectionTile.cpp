/*
 * Updates the parts of a collection tile, such as its level text, duplicates bar, badges and grey
 * look; UpgradeableTile adds the upgrade state. A template may lack many of these parts, so the
 * methods test for them before use. The animated calls return their length, or 0 when there is
 * nothing to play, so a caller can wait for them.
 */
#include "client/ui/collection/CollectionTile.h"

#include "client/common/Localization.h"
#include "client/ui/collection/UpgradeStateWidget.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/tween/Tweens.h"

void CollectionTile::MarkFields(Marks<CollectionTile>& marks)
{
    marks[&CollectionTile::levelText].EmptyByDefault();
    marks[&CollectionTile::progressBar].EmptyByDefault();
    marks[&CollectionTile::progressBarViz].EmptyByDefault();
    marks[&CollectionTile::blackAndWhiteShaderOverride].EmptyByDefault();
}

bool CollectionTile::ShowsProgress() const
{
    return progressBar && progressBar->Owner()->IsActiveSelf();
}

void CollectionTile::SetCardLevelText(int level)
{
    if (levelText)
        levelText->SetFormat(Localization::Get("CARD_LEVEL_TEXT_FORMAT"), level);
}

float CollectionTile::AnimateCardLevelText(int level)
{
    constexpr float kSeconds = 0.2f;
    if (!levelText)
        return 0;
    // The new level stands at once; only the punch takes time. An earlier punch is completed
    // first, or the next would start from a scale still in motion.
    SetCardLevelText(level);
    Tweens::CompleteAll(levelText->GetTransform());
    Tweens::PunchScale(levelText->GetTransform(), Vector3{0.5f, 0.5f, 0}, kSeconds);
    return kSeconds;
}

void CollectionTile::ShowPart(Ref<SceneObject> part, bool show)
{
    if (part)
        part->SetActive(show);
}

// Switches the object that owns the component, so whatever else sits on it goes too.
void CollectionTile::ShowPart(Ref<Component> part, bool show)
{
    if (part)
        part->Owner()->SetActive(show);
}

float CollectionTile::PopIn(Ref<Transform> badge)
{
    constexpr float kSeconds = 0.2f;
    if (!badge)
        return 0;
    ShowPart(badge, true);
    // Reset before the tween, so a repeated call lets the badge grow again. OutBack overshoots the
    // full size a little, then settles.
    badge->SetLocalScale({});
    Tweens::Scale(badge, 1, kSeconds).With(Ease::OutBack);
    return kSeconds;
}

void CollectionTile::ShowTerm(Ref<Text> text, const std::string& term, const std::string& fallback)
{
    if (text)
        text->SetText(Translations::Find(term).value_or(fallback));
}

void CollectionTile::ShowDuplicates(int64_t duplicates, int64_t required)
{
    if (!progressBar)
        return;
    // A requirement of -1 means that there is no next level, and the bar is simply full.
    const bool isAtTop = required == -1;
    if (isAtTop)
        progressBar->SetProgress(1);
    else
        progressBar->SetProgress(duplicates, required);
    // Comes after SetProgress so that this text is the one that stays. With 12 copies of 20 and 50
    // needed for the top, the bar shows 12 of 20; from 50 copies on it reads as max, even below
    // the top level.
    if (isAtTop || duplicates >= m_cardsRequiredForMax)
        progressBar->SetProgressText(Localization::Get("MAX_TEXT"));
}

float CollectionTile::AnimateDuplicates(int64_t duplicates, int64_t required, float timeToAnimateFull,
                                        Callback<> onFull, Callback<ProgressSlider&> onStep)
{
    // Without a bar or a next level the end state is shown directly, and neither callback is
    // called from here.
    if (progressBar && required != -1)
        return progressBar->AnimateProgress(duplicates, required, timeToAnimateFull, onFull, onStep);
    ShowDuplicates(duplicates, required);
    return 0;
}

void CollectionTile::ShowReadyForUpgrade(bool isReady)
{
    if (progressBarViz)
        progressBarViz->SetReadyForUpgrade(isReady);
}

void CollectionTile::GreyOut(bool isGrey)
{
    if (blackAndWhiteShaderOverride)
        blackAndWhiteShaderOverride->ApplyOverride(isGrey);
}

// Completes the punch instead of dropping it, so the text does not keep a scale from the middle of
// it.
void CollectionTile::StopLevelAndBar()
{
    if (levelText)
        Tweens::CompleteAll(levelText->GetTransform());
    if (progressBar)
        progressBar->ClearAnimations();
}

void UpgradeableTile::MarkFields(Marks<UpgradeableTile>& marks)
{
    marks[&UpgradeableTile::upgradeState].EmptyByDefault();
}

void UpgradeableTile::SetCardLevelProgress(int64_t duplicates, int64_t required)
{
    // A running animation would otherwise go on and write over the value set next.
    if (progressBar)
        progressBar->ClearAnimations();
    ShowDuplicates(duplicates, required);
}

float UpgradeableTile::AnimateCardLevelProgress(int64_t duplicates, int64_t required, float timeToAnimateFull,
                                                Callback<> onFull, Callback<ProgressSlider&> onProgressStep)
{
    return AnimateDuplicates(duplicates, required, timeToAnimateFull, onFull, onProgressStep);
}

void UpgradeableTile::SetUpgradeIconAndMessage(bool upgradeReady)
{
    if (!upgradeReady)
        HideUpgradeState();
    else if (upgradeState)
        upgradeState->SetIconState(true);
    // Outside the branches, because the bar's look must follow even on a tile without an
    // upgradeState.
    ShowReadyForUpgrade(upgradeReady);
}

void UpgradeableTile::ShowProgressBar(bool show)
{
    ShowPart(progressBarViz, show);
}

void UpgradeableTile::HideUpgradeButton()
{
    if (upgradeState)
        upgradeState->SetButtonState(false, false, false, std::nullopt);
}

// Clears the button along with the icon, so a tile that stops being ready keeps neither.
void UpgradeableTile::HideUpgradeState()
{
    if (upgradeState)
        upgradeState->Hide();
    HideUpgradeButton();
}
