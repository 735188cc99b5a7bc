#pragma once

#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/Menu.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "engine/data/Json.h"
#include "engine/device/InputScript.h"
#include "engine/text/Text.h"
#include "tests/support/Balance.h"
#include "tests/support/GameStage.h"
#include "tests/support/Offers.h"
#include "tests/support/RulesStage.h"
#include "tests/support/TopScreen.h"

// For the stories of the pass, the logins and the quests.
namespace Progression {

inline void SetBalance(const std::string& currency, int64_t amount)
{
    RulesStage::Do("Debug_GrantCurrency", currency, std::to_string(amount - Balance(currency)));
}

// The number on the badge of the active object with this name: 0 for a hidden one.
inline int Badge(std::string_view owner)
{
    for (const Ref<PipWidget>& pip : MenuManager::Instance()->Owner()->GetComponentsInChildren<PipWidget>())
        if (pip->Owner()->Parent()->Name() == owner)
            return std::stoi(pip->countText->GetText());
    return 0;
}

// With the games that it takes, and its offer.
inline void OpenThePass(int tickets)
{
    while (GameStage::State()->SeasonPass().GetMatchesRequiredForSeasonPassScreen() > 0)
        RulesStage::WinMatch();
    if (!GameStage::State()->SeasonPass().HasPurchasedSeasonPass())
        Offers::Start("season_pass");
    SetBalance("SeasonTicket", tickets);
}

// Waits for a claim's answer, and taps through its reveal if it has one. Answers whether it had.
inline bool Collect(GameStage& game)
{
    game.Run(2);
    const bool isRevealed = TopScreen() == "OpenCrateScreen";
    const auto isPartOfIt = [] { return TopScreen() == "OpenCrateScreen" || TopScreen() == "TokenConvertPopupScreen"; };
    for (int tap = 0; tap < 240 && isPartOfIt(); ++tap, game.Run(0.5)) {
        const char* const labels[] = {"Collect", "Surprise Me", "#option1"};
        const auto* label = std::ranges::find_if(labels, [&](const char* text) { return game.CanTap(text); });
        if (label == std::end(labels))
            game.Play(InputScript().Tap({540, 900}));
        else
            game.Tap(*label);
    }
    if (TopScreen() == "CardUpgradePromptScreen")
        game.PressBack();
    return isRevealed;
}

// A calm or rich player's login calendar stands still, and he is told neither of a season that begins during a Wait nor
// of his moves in the league. This ends it all, with a restart.
inline void ResumeNews(GameStage& game)
{
    const int64_t today = Clock::UtcNow().WholeUnixSeconds() / 86400;
    GameStage::EditSavedTeam(
        [&](Json& team) { team.Find("KitData")->Find("Login")->Set("Today", Json::Parse(std::to_string(today))); });
    game.Restart();
}

// Without the rewards, and up to a morning on which the next day waits.
inline void SkipLoginDays(GameStage& game, int days)
{
    ResumeNews(game);
    for (int day = 0; day < days; ++day) {
        if (day > 0)
            RulesStage::Do(GameStage::State()->LoginRewards().IsFirstTimeLoginAvailable()
                               ? "GrantFirstTimeActiveDailyReward"
                               : "GrantActiveDailyReward");
        game.Wait(TimeSpan::FromDays(1));
        RulesStage::Do("AttemptUpdateRewards");
    }
}

} // namespace Progression
