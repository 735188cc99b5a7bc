/*
 * Lays a sheet with the shared widgets over the running screen and fills them with fixed values,
 * so that the pictures do not depend on the player's progress. SheetOnTab creates the sheet, and
 * FillValues, FillPrices and FillRow write to it through Find. Both stops fill the whole sheet and
 * differ in the tab they tap last.
 */
#include "client/ui/framework/currency/CurrencyItems.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/DynamicScrollView.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/core/Scene.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/tour/Tour.h"

namespace {

using GameServer::CurrencyType;

// Looks the sheet up by name at each call, as no reference is kept. It must exist before Find is
// used.
Ref<SceneObject> Sheet()
{
    return Scenes::FindObject("WidgetSheet");
}

// The path starts below the sheet. One object can carry several of the widgets: "values/upgrade"
// is found both as ProgressSlider and as ProgressBarVisual.
template<class T>
Ref<T> Find(std::string_view path)
{
    return Sheet()->FindChild(path)->GetComponent<T>();
}

void FillValues()
{
    Find<ProgressBar>("values/quest")->SetProgress(7, 20);
    // 24 of 20 is more than full, to show how the slider copes. The animation takes half a second
    // and is over before the stop has settled.
    Find<ProgressSlider>("values/upgrade")->AnimateProgress(24, 20, 0.5f);
    Find<ProgressBarVisual>("values/upgrade")->SetReadyForUpgrade(true);
    // 53.5 hours are 2 days, 5 hours and 30 minutes, one unit more than the precision of 2. The
    // 40,277 seconds below are 11 hours, 11 minutes and 17 seconds.
    Find<TimerText>("values/chip/label")->SetTime(TimeSpan::FromHours(53.5), {.precision = 2, .zeroPad = false});
    Find<TimerText>("values/endsIn")
        ->SetTime(TimeSpan::FromSeconds(40'277), {.formatStringForFinalResult = "Ends in {0}"});
    Find<FormattedIntText>("values/wins")->SetFormat("<sprite name=trophy> {0}", 1417);
    Find<ProgressText>("values/page")->SetProgress(3, 10);
}

void FillPrices()
{
    Find<CurrencyButton>("prices/cheap")->SetPrice(CurrencyType::Regular, 1500, true);
    Find<CurrencyButton>("prices/dear")->SetPrice(CurrencyType::Premium, 800, false);
    Find<CurrencyButton>("prices/closed")->SetPrice(CurrencyType::Energy, 5);
    Find<CurrencyButton>("prices/closed")->SetDisabled(true);
    Find<CurrencyButton>("prices/money")->SetIAPPrice("$4.99");
    Find<CurrencyText>("former")->SetPrice(CurrencyType::Regular, 2400);
    Find<CurrencyText>("former")->ShowStrikethrough(true);
    Find<OverrideShader>("soldOut")->ApplyOverride(true);

    // A map is sorted by key, so the tiles follow the order of CurrencyType and not the order
    // written here.
    const std::map<CurrencyType, int64_t> rewards{
        {CurrencyType::Premium, 20}, {CurrencyType::Regular, 350}, {CurrencyType::ProToken, 4}};
    Find<ItemPanel>("rewards")->Populate(rewards, [](const auto& reward, Ref<SceneObject> tile) {
        tile->GetComponent<CurrencyItemWidget>()->Setup(reward.first, reward.second);
    });
}

// Fills a row of the friends or of the ranking from its index alone, so that the same row can be
// filled again for another index. Index 41 gives place 42, "Slugger 287", score 9959 and
// card_pitcher1. With 10,000 rows the last score is still 1.
void FillRow(int index, Ref<SceneObject> row)
{
    const auto write = [&](const char* part, const std::string& text) {
        row->FindChild(part)->GetComponent<Text>()->SetText(text);
    };
    write("plate/label", ToText(index + 1));
    write("title", Format("Slugger {0}", 7 * index));
    write("detail", "Willow Park Bears");
    write("scoreChip/score", ToText(10'000 - index));
    const auto show = [&](const char* part, const std::string& sprite) {
        row->FindChild(part)->GetComponent<Image>()->SetSprite(Resources::Find<Sprite>(sprite));
    };
    show("avatar/window/portrait", Format("card_pitcher{0}", index % 4));
    show("reward", "trophy");
}

Tour::Story SheetOnTab(const char* tab)
{
    return [tab](GameStage& game) {
        Instantiate(Resources::Find<SceneObject>("WidgetSheet"))->GetComponent<Canvas>()->SetSortOrder(500);
        FillValues();
        FillPrices();
        Find<PipWidget>("tabs/friendsTab/badge")->Setup(3);
        Find<ItemPanel>("friends")->PopulateCount(3, FillRow);
        const auto ranking = Find<DynamicScrollView>("ranking");
        // The callback is set before InitData, so that it is there when the first rows are filled,
        // and scrolling needs the row count that InitData brings. Index 41 lies far enough down to
        // show the list in mid-scroll.
        ranking->OnFill = FillRow;
        ranking->InitData(10'000);
        ranking->ScrollToIndex(41);
        game.Tap(tab);
    };
}

void RemoveSheet(GameStage&)
{
    Sheet()->Destroy();
}

// clang-format off
const Tour kWidgets{"WidgetSheet", {
    {"CurrencyButton", "beside a ranking", Player::Calm, SheetOnTab("Ranking"), RemoveSheet},
    {"CurrencyButton", "beside friends", Player::Calm, SheetOnTab("Friends"), RemoveSheet},
}};
// clang-format on

} // namespace
