#include "client/rules/core/CurrencyType.h"
#include "client/ui/framework/ErrorPopupScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/InGameNotification.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/MainPanel.h"
#include "engine/text/Text.h"
#include "tests/tour/Tour.h"

namespace {

void AskWithEveryButton(GameStage&)
{
    GenericPopupScreen::DoubleConfirmationDialog(
        "Open it now?", "Skip the wait and open your Golden Crate for <sprite name=gem> 36?", {}, true);
}

void TellALongStory(GameStage&)
{
    std::string message;
    for (int times = 0; times < 5; ++times)
        message += "The servers are down for maintenance. Please try again in a little while. ";
    GenericPopupScreen::Show("NIMBUS_ERROR_TITLE_ERROR", message, false, false);
    GenericPopupScreen::SetBackgroundType(GenericPopupScreen::BackgroundType::Black);
}

// The tour is played as players get the game, where nothing fills the overlay.
void ShowAnError(GameStage&)
{
    const Ref<SceneObject> panel = ErrorPopupScreen::Open()->Owner()->FindChild("panel");
    panel->FindChild("ribbon/label")->GetComponent<Text>()->SetText("Exception");
    panel->FindChild("content/message")->GetComponent<Text>()->SetText("LookupError: There is no such card.\nShow");
}

void FlyCoinsIn(GameStage& game)
{
    game.Run(1);
    HeaderPanelWidget::PresentCurrencyChange(GameServer::CurrencyType::Regular, 40, MainPanel::Center(), false);
}

Tour::Story Tapping(const char* label)
{
    return [label](GameStage& game) { game.Tap(label); };
}

// clang-format off
const Tour kFramework{"Framework", {
    {"GenericPopupScreen", "with every button", Player::Rich, AskWithEveryButton},
    {"GenericPopupScreen", "with a long message", Player::Calm, TellALongStory},
    {"GenericPopupScreen", "for locked clubs", Player::Calm, Tapping("#clubsButton")},
    {"ErrorPopupScreen", "with an exception", Player::Calm, ShowAnError},
    {"LoadingScreen", "waiting", Player::Calm, [](GameStage&) { LoadingScreen::Show("Claiming your reward", false); },
     [](GameStage&) { LoadingScreen::Hide(); }, 1.2},
    {"InGameNotification", "shown", Player::Calm,
     [](GameStage&) { InGameNotification::TryNotify("Your gift is waiting in the inbox."); }},
    {"HeaderPanelWidget", "as coins fly in", Player::Rich, FlyCoinsIn, {}, 0.35},
    {"StoreScreen", "as a page", Player::Rich, Tapping("#storeButton")},
}};
// clang-format on

} // namespace
