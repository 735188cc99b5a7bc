/*
 * Fills one row with a stat's name, value, possible gain, bat bonus and bars, either from a card's
 * upgrade table or from a piece of equipment. SetCardStat turns a table and a level into a Stat,
 * and SetStatItem shows it and remembers the numbers that ShowBatBonus and AnimateValueChange need
 * later. A row can be filled again, so RestoreLook first undoes what an animation left behind, and
 * SetNullRow clears the row when a table has no data.
 */
#include "client/ui/collection/CardStatItem.h"

#include "client/common/Localization.h"
#include "client/match/engine/abilities/BaseEquipmentData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/startup/LoadingTips.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(CardStatItem);

namespace {

constexpr int kFullBar = 100;
constexpr float kMergeSeconds = 0.3f;
constexpr float kPunchSeconds = 0.2f;

constexpr std::pair<std::string_view, std::string_view> kTipsByStat[] = {
    {"Batting", "loading_batting"},
    {"Fielding", "loading_fielding"},
};

// An ability's row comes with a name that is translated already.
std::string StatTitle(const std::string& name)
{
    // Hit Power becomes STATS_HIT_POWER. Where no translation has that key, the name is shown as
    // it came.
    std::string term = "STATS_" + ToUpper(name);
    std::ranges::replace(term, ' ', '_');
    return Translations::Find(term).value_or(name);
}

std::string EquipmentStatTitle(const EquipmentStat& stat)
{
    if (stat.name.empty())
        return "No loc for " + stat.equipmentData->Name() + " stat";
    return Translations::Find(stat.name).value_or(stat.name);
}

Callback<> TipOpener(std::string_view statName)
{
    // The view in tip points at the constants of kTipsByStat, so the callback may outlive this
    // call. A stat without a tip gets an empty callback, on which SetInfo hides the button.
    for (const auto& [stat, tip] : kTipsByStat)
        if (stat == statName)
            return [tip = tip] { LoadingTipPopupScreen::Show(tip); };
    return {};
}

} // namespace

void DescribeEquipmentStat(const EquipmentStat& stat, Ref<SceneObject> row)
{
    row->FindChild("Title")->GetComponent<Text>()->SetText(EquipmentStatTitle(stat));
    row->FindChild("Description")->GetComponent<Text>()->SetText(stat.infoButtonDescriptionLocalized);
}

void CardStatItem::MarkFields(Marks<CardStatItem>& marks)
{
    using T = CardStatItem;
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::statChangeText, &T::changeArrow, &T::batBonusContainer, &T::batBonusText, &T::batImage, &T::infoButton,
             &T::nullStatRowText);
}

void CardStatItem::OnWake()
{
    // Reads the callback at the press, so SetInfo can replace it without touching the button's
    // listeners.
    if (infoButton)
        infoButton->onClick.Add(this, [this] { m_onInfoPressed(); });
}

void CardStatItem::SetCardStat(const NumericUpgrade& table, int level, const std::string& batId, bool canUpgrade)
{
    if (!table.HasData())
        return SetNullRow(table.name, true);
    // The bonus is a share of the highest value and not of the current one, so it is the same at
    // each level. A share of 0.25 with a maximum of 90 gives 22.5, which reads +22 because halves
    // go to the even number.
    const float batValue =
        table.name == "Batting" ? gamestate()->Bats().GetWallSizeBonusStatValue(batId) * table.GetMaxUpgradeValue() : 0;
    SetStatItem(canUpgrade, {.name = table.name,
                             .value = table.GetUpgradeValue(level),
                             .valueText = table.GetUpgradeValueAsString(level),
                             .bat = batId,
                             .batValue = batValue,
                             .batValueText = batValue > 0 ? Format("+{0}", RoundHalfToEven(batValue)) : "",
                             .change = table.GetValueChangeAtLevelIncrease(level, 1),
                             .changeText = table.GetValueChangeAtLevelIncreaseAsString(level, 1),
                             .maxValue = table.GetMaxUpgradeValue()});
}

void CardStatItem::SetStatItem(bool canUpgrade, const Stat& stat)
{
    m_baseValue = stat.value;
    m_baseChange = stat.change;
    m_batBonus = stat.batValue;

    RestoreLook();
    SetNullRow(stat.name, false);
    SetValue(stat.valueText);
    SetChange(canUpgrade ? stat.changeText : "");
    SetInfo(TipOpener(stat.name));

    const float withBat = stat.value + stat.batValue;
    // The gain is laid on top of the bat's bonus. Value 50, bonus 10 and gain 4 give bars at 50,
    // 60 and 64; without canUpgrade the last is 0.
    SetBars(stat.value, withBat, canUpgrade ? withBat + stat.change : 0, stat.maxValue);
    if (batBonusText)
        batBonusText->SetText(stat.batValueText);
    ShowBat(stat.bat);
}

void CardStatItem::SetEquipmentStatItem(bool canUpgrade, const EquipmentStat& stat)
{
    const auto shown = [&](int level) {
        return stat.equipmentData->GetDisplayEquipmentMultiplierForLevel(level, false);
    };
    const auto bar = [&](int level) { return stat.equipmentData->GetDisplayEquipmentMultiplierForLevel(level, true); };
    const float change = canUpgrade ? shown(stat.level + 1) - shown(stat.level) : 0;
    const std::string title = EquipmentStatTitle(stat);
    // Copies, because the button may be pressed long after stat is gone.
    const std::string description = stat.infoButtonDescriptionLocalized;

    RestoreLook();
    statNameText->SetText(title);
    SetValue(ToText(shown(stat.level)));
    // Levels shown as 12 and 14.5 give +2.5%. A negative change brings its own sign, and a change
    // of 0 hides the text and the arrow.
    SetChange(change == 0 ? "" : Format("{0}{1:0.##}%", change > 0 ? "+" : "", change));
    SetInfo(description.empty() ? Callback<>() : [=] { GenericPopupScreen::Show(title, description, false, false); });
    SetBars(bar(stat.level), 0, canUpgrade ? bar(stat.level + 1) : 0, shown(stat.numericUpgrade.Length()));
}

void CardStatItem::SetNullRow(const std::string& name, bool isNullRow)
{
    statNameText->SetText(StatTitle(name));
    statValueText->Owner()->SetActive(!isNullRow);
    if (nullStatRowText) {
        nullStatRowText->SetText(Localization::Get("STAT_ITEM_ROW_IS_NULL"));
        nullStatRowText->Owner()->Parent()->SetActive(isNullRow);
    }
    if (!isNullRow)
        return;
    // Nothing may stay of the stat that the row showed last.
    SetChange("");
    SetInfo({});
    ShowBatBonus(false);
    // Has to follow ShowBatBonus, which sets the upgrade bar from the last stat's value and gain.
    SetBars(0, 0, 0, 0);
}

// A row may be filled before it first shows, and so before it wakes.
void CardStatItem::RestoreLook()
{
    if (!statChangeText)
        return;
    const Ref<RectTransform> change = statChangeText->GetRectTransform();
    // Taken once, so that a later fill does not mistake a colour or place left by an animation for
    // the original.
    if (!m_authored)
        m_authored = AuthoredLook{statValueText->GetColor(), change->AnchoredPosition()};
    // A move still running would pull the text away again after its place is restored.
    Tweens::KillAll(change);
    change->SetAnchoredPosition(m_authored->statChangeTextPosition);
    SetValueTextUpgraded(false);
}

void CardStatItem::SetInfo(const Callback<>& onPressed)
{
    m_onInfoPressed = onPressed;
    if (infoButton)
        infoButton->Owner()->SetActive(static_cast<bool>(onPressed));
}

void CardStatItem::SetBars(float value, float withBonuses, float afterUpgrade, float potential)
{
    statProgressBar->SetProgress(value / kFullBar);
    statProgressBar->SetAppliedBonusesBar(RoundTowardZero(withBonuses), kFullBar);
    statProgressBar->SetBarUpgradeDelta(RoundTowardZero(afterUpgrade), kFullBar);
    statProgressBar->SetMaxPotentialBar(RoundTowardZero(potential), kFullBar);
}

void CardStatItem::ShowBat(const std::string& batId)
{
    if (!batBonusContainer)
        return;
    const bool shows = !gamestate()->Bats().IsDefaultBat(batId) && m_batBonus > 0 && batImage;
    batBonusContainer->SetActive(shows);
    if (shows)
        batImage->SetSpriteName(BatDisplay::VisualOf(batId).iconName());
}

void CardStatItem::ShowBatBonus(bool show)
{
    if (!batBonusContainer)
        return;
    // Value 50, bonus 10 and gain 4 put the upgrade bar at 64 and the bonus bar at 60 with the
    // bonus shown, and at 54 and 0 without it.
    const float value = m_baseValue + (show ? m_batBonus : 0);
    statProgressBar->SetBarUpgradeDelta(RoundTowardZero(value + m_baseChange), kFullBar);
    statProgressBar->SetAppliedBonusesBar(show ? RoundTowardZero(value) : 0, kFullBar);
    batBonusContainer->SetActive(show);
}

void CardStatItem::SetValue(std::string_view text)
{
    statValueText->SetText(text);
}

void CardStatItem::SetChange(std::string_view text)
{
    if (!statChangeText)
        return;
    statChangeText->SetText(text);
    statChangeText->Owner()->SetActive(!text.empty());
    if (changeArrow)
        changeArrow->SetActive(!text.empty());
}

void CardStatItem::SetValueTextUpgraded(bool isUpgraded)
{
    // RestoreLook sets m_authored just where statChangeText exists, which is why that text needs
    // no test here.
    if (m_authored)
        statValueText->SetColor(isUpgraded ? statChangeText->GetColor() : m_authored->statValueColor);
}

// Moves the gain into the value, then shows the new value and, where a bat counts, its bonus. The
// table is taken by value because a reference could dangle once the routine is suspended; the
// sound is a reference and must live until it plays. The row needs a statChangeText, and the bonus
// is the one from the last SetStatItem.
Routine CardStatItem::AnimateValueChange(NumericUpgrade upgrade, int startLevel, int levelChange,
                                         Vantor::FMODEventWrapper& sound)
{
    Tweens::Move(statChangeText->GetTransform(), statValueText->GetTransform()->Position(), kMergeSeconds)
        .With(Ease::InBack);
    co_await Seconds{kMergeSeconds};

    const float value = upgrade.GetUpgradeValue(startLevel + levelChange);
    SetChange("");
    sound.Play();
    SetValueTextUpgraded(true);
    Tweens::PunchScale(statValueText->GetTransform(), Vector3{0.5f, 0.5f, 0}, kPunchSeconds);
    SetValue(Format(valueFormat, upgrade.GetUpgradeValueAsString(startLevel + levelChange)));
    statProgressBar->AnimateProgress(RoundTowardZero(value), kFullBar, kPunchSeconds);
    co_await Seconds{kPunchSeconds};

    if (!batBonusContainer || m_batBonus <= 0)
        co_return;
    batBonusContainer->SetActive(true);
    statProgressBar->SetAppliedBonusesBar(RoundTowardZero(m_batBonus + value), kFullBar);
}
