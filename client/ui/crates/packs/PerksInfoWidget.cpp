/*
 * Works out what the player's weekly league and club add to packs and shows it in a popup behind
 * an info button. PerksInfoWidget keeps the crate key, decides whether the button appears and
 * hands the key to the popup when it opens. The popup reads the current state on each Show. Club
 * boosts come from comparing the division's drop table with the base table, row by row.
 */
#include "client/ui/crates/packs/PerksInfoWidget.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/DetailsPopups.h"
#include "client/ui/crates/reveal/TokenItemWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/progression/leagues/WeeklyLeagueCardBonusWidget.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(PerkCardsItem);
REGISTER_CLASS(CratePerksPopup);
REGISTER_CLASS(PerksInfoWidget);

using namespace GameServer;

namespace {

struct RarityBoost {
    CardRarities rarity;
    int percent;
};

std::vector<RarityBoost> BoostsOfDivision(int division)
{
    const CrateFunctions crates = gamestate()->Crates();
    const CrateFunctions::DropTable& base = crates.GetBaseDropTable();
    const CrateFunctions::DropTable* table = crates.GetDropTableForLeague(division);
    std::vector<RarityBoost> boosts;
    // A division without a table gives no boosts. Rows are paired by index, so both tables must
    // list their rarities in the same order; the shorter one sets the end.
    for (size_t i = 0; table && i < std::min(base.size(), table->size()); ++i) {
        const auto [weight, rarity] = (*table)[i];
        // Rarities below PRO are left out even when raised, as are rows whose weight is not above
        // the base.
        if (rarity < static_cast<int>(CardRarities::PRO) || weight <= base[i].first)
            continue;
        const float ratio = static_cast<float>(weight) / static_cast<float>(base[i].first);
        // 13 against 10 comes out just under 30.
        boosts.push_back({static_cast<CardRarities>(rarity), RoundTowardZero((ratio - 1) * 100 + 0.001f)});
    }
    return boosts;
}

} // namespace

std::optional<CardRarities> PopulateClubPerks(ItemPanel& panel, int division)
{
    std::vector<RarityBoost> boosts = BoostsOfDivision(division);
    // Taken before the small boosts are erased, so a rarity raised by less than one percent can
    // still be the answer. 1005 against 1000 is 0.5 percent, cut to 0: it gets no row in the list
    // but still counts here.
    const auto last = boosts.empty() ? std::nullopt : std::optional(boosts.back().rarity);
    std::erase_if(boosts, [](const RarityBoost& boost) { return boost.percent <= 0; });
    panel.Populate(boosts, [](const RarityBoost& boost, Ref<SceneObject> row) {
        row->GetComponent<PerkCardsItem>()->Setup(boost.rarity, boost.percent);
    });
    return last;
}

std::string DescribeClubPerks(CardRarities rarity)
{
    return Format(Localization::Get("CLUB_LEAGUE_PERKS_DESCRIPTION_TEXT"),
                  ToUpper(Tuning::uiVisual()->rarity.GetRarityTitle(rarity)));
}

void PerkCardsItem::Setup(CardRarities rarity, int percentage)
{
    cards->SetColor(Tuning::uiVisual()->rarity.GetRarityColour(rarity));
    cardText->SetText(Format("+{0}%", percentage));
}

void PerkCardsItem::OverrideSprite(Ref<Sprite> sprite)
{
    cards->SetSprite(sprite);
    // White takes away the rarity colour from Setup, so this has to come after it.
    cards->SetColor(Colors::kWhite);
}

void CratePerksPopup::Show(const std::string& crateKey)
{
    popupRoot->SetActive(true);
    DetailsPopups::AnimateIn(dialogPanel, nullptr);
    ShowWeeklyPerks();
    ShowClubPerks();
    // The section is visible only if PopulateChanceTokens reports true for this key.
    chanceTokenSection->SetActive(PopulateChanceTokens(*chanceTokenItems, crateKey, true));
}

void CratePerksPopup::ShowWeeklyPerks()
{
    const double bonus = gamestate()->Crates().GetLeagueCardBonus();
    // Exactly one of the two displays is on, and the description below follows the same test.
    weeklyHasPerksDisplay->SetActive(bonus > 0);
    weeklyNoPerksDisplay->SetActive(bonus <= 0);
    percentage->SetText(Format("+{0}%", WeeklyLeagueCardBonusWidget::Percentage(bonus)));
    weeklyDescriptionText->SetText(
        Localization::Get(bonus > 0 ? "LEAGUE_PERKS_DESCRIPTION_TEXT" : "NO_PERKS_LEAGUE_PANEL_BODY_TEXT"));
}

void CratePerksPopup::ShowClubPerks()
{
    const int division = ClubStateData::GetCurrentDivision();
    // Divisions start at 1 here; a lower number means that there are no club perks to show.
    clubHasPerksDisplay->SetActive(division >= 1);
    clubNoPerksDisplay->SetActive(division < 1);
    if (division < 1)
        return clubDescriptionText->SetText(Localization::Get("NO_PERKS_CLUB_LEAGUE_BODY_TEXT"));

    clubDescriptionText->SetText(
        DescribeClubPerks(PopulateClubPerks(*perkCardsItems, division).value_or(CardRarities::BEGINNER)));
}

void PerksInfoWidget::SetCrateKey(const std::string& crateKey)
{
    m_crateKey = crateKey;
    Refresh();
}

// Runs on enabling and on each new key, so the button follows the state at those moments, not
// later changes.
void PerksInfoWidget::Refresh()
{
    const CrateFunctions crates = gamestate()->Crates();
    // The empty key is tested first, so no tokens are looked up for it.
    const bool mayHoldTokens = !m_crateKey.empty() && !crates.GetChanceTokens(m_crateKey).empty();
    infoButton->SetActive(mayHoldTokens || ClubStateData::GetCurrentDivision() > 1 || crates.GetLeagueCardBonus() > 0);
    // An open popup would still show what was read for the earlier key.
    perkPopup->Close();
}
