#include "client/ui/collection/SalaryCapWidget.h"

#include "client/common/BehaviourExtensions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "engine/base/Finally.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SalaryCapWidget);

using namespace GameServer;

void SalaryCapWidget::MarkFields(Marks<SalaryCapWidget>& marks)
{
    using T = SalaryCapWidget;
    const auto optional = [&](auto... part) { (marks[part].EmptyByDefault(), ...); };
    optional(&T::costBar, &T::seasonTicketPurchasedBonus, &T::seasonTicketPurchaseBonus, &T::seasonPassPurchased);
}

void SalaryCapWidget::OnFirstOpen()
{
    m_defaultCostTextColor = costText->GetColor();
}

void SalaryCapWidget::OnRefresh()
{
    const CardFunctions cards = gamestate()->Cards();
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    const int heldBonus = cards.GetCurrentTemporarySeasonPassSalaryCap();
    SetupCostText(cards.GetCurrentSalaryCost(), cards.GetSalaryCap(), heldBonus);
    ShowOnly(nullptr);
    if (pass.GetMatchesRequiredForSeasonPassScreen() >= 1 || !pass.IsEnabled(ServerTime::UtcNow()))
        return;

    if (seasonTicketPurchaseBonus)
        seasonTicketPurchaseBonus->SetText(Format("${0}", cards.GetTemporarySeasonPassSalaryCapAmount()));
    if (seasonTicketPurchasedBonus)
        seasonTicketPurchasedBonus->SetText(Format("${0}", heldBonus));
    if (!pass.CanAdvertiseSalaryCap())
        return;

    if (pass.HasPurchasedSeasonPass())
        ShowOnly(seasonPassPurchased);
    else if (!pass.ShowRosterSalaryCapDrop())
        ShowOnly(seasonPassPurchase);
    else if (!m_isDropping)
        BehaviourExtensions::TryStartCoroutine(this, DoSalaryCapDropAnimation());
}

void SalaryCapWidget::SetupCostText(int cost, int cap, int64_t temporarySeasonPassSalaryCap)
{
    const UIVisualTuning::ScreenVisualTuning& look = Tuning::uiVisual()->screen;
    const Color costColor = cap < cost ? look.errorTextColor : m_defaultCostTextColor;
    const Color capColor = temporarySeasonPassSalaryCap > 0 ? look.hasSeasonPassColor : m_defaultCostTextColor;
    costText->SetText(
        Format("<color=#{0}>${1}</color>/<color=#{2}>${3}</color>", costColor.ToHex(), cost, capColor.ToHex(), cap));
    if (!costBar)
        return;
    costBar->SetProgress(static_cast<float>(cost) / static_cast<float>(std::max(cap, 1)));
    const auto& bars = look.sprites.progressBars;
    costBar->SetBarImageColour(cap < cost ? bars.redSprite : bars.greenSprite);
}

void SalaryCapWidget::ShowOnly(Ref<SceneObject> shown)
{
    for (const Ref<SceneObject>& panel : {seasonPassExpired, seasonPassPurchase, seasonPassPurchased})
        if (panel)
            panel->SetActive(panel == shown);
}

Routine SalaryCapWidget::DoSalaryCapDropAnimation()
{
    m_isDropping = true;
    const Finally forget([this] { m_isDropping = false; });

    if (gamestate()->Cards().HasExceededSalaryCap()) {
        const auto isClosed = std::make_shared<bool>(false);
        SeasonPassExpiredPopupScreen::Open([isClosed] { *isClosed = true; });
        co_await Until([&] { return *isClosed; });
        if (gamestate()->SeasonPass().HasPurchasedSeasonPass())
            co_return ShowOnly(seasonPassPurchased);
        co_await NextFrame{};
    }
    gamestate()->ExecuteCommand(CommandApi::SeasonPassCommands::SetSeenSalaryCapDrop{});

    const int cost = gamestate()->Cards().GetCurrentSalaryCost();
    const int cap = gamestate()->Cards().GetSalaryCap();
    const int bonus = gamestate()->Cards().GetTemporarySeasonPassSalaryCapAmount();
    SetupCostText(cost, cap + bonus, bonus);
    if (seasonTicketPurchasedBonus)
        seasonTicketPurchasedBonus->SetText(Format("${0}", bonus));
    ShowOnly(seasonPassPurchased);
    co_await Seconds{0.9f};

    SetupCostText(cost, cap, 0);
    if (seasonPassPurchased)
        Tweens::MoveLocal(seasonPassPurchased->GetTransform(), Axes::Y(20), 0.5f).By().Loop(2, Looping::BackAndForth);
    co_await Seconds{1.7f};

    ShowOnly(seasonPassExpired);
    co_await Seconds{2};
    ShowOnly(seasonPassPurchase);
}
