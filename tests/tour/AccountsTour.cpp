#include "client/session/QSDKManager.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "tests/support/Inbox.h"
#include "tests/tour/Tour.h"

namespace {

Tour::Story Taps(std::vector<std::string> labels, Tour::Story first = [](GameStage&) {})
{
    return [=](GameStage& game) {
        first(game);
        for (const std::string& label : labels)
            game.Tap(label);
    };
}

void OpenAccounts(GameStage& game)
{
    game.Tap("#settingsButton");
    game.Tap("Accounts");
}

void OpenInbox(GameStage& game)
{
    game.Tap("Clubs");
    game.Tap("#inboxButton");
}

void GetInvited(GameStage& game)
{
    Inbox::GetInvited(game);
    Inbox::Send(game, "Message", "INBOX_DONATION");
    OpenInbox(game);
}

void GetAGift(GameStage& game)
{
    Inbox::Send(game, "ServerRewards", "INBOX_FIRST_CLUB", R"({"Rewards": {"currency": {"Premium": 20}}})");
    MessageRewardScreen::Show(QSDKManager::GetRewardMessages(false)->front());
}

void GetNews(GameStage& game)
{
    Inbox::Send(game, "Global", "NEWS_WELCOME",
                R"({"Rewards": {"currency": {"Premium": 5}}, "ConfirmButton": "MESSAGE_REWARD_CLAIM"})");
    Inbox::Send(game, "Global", "NEWS_CLUBS");
    Inbox::Send(game, "Global", "NEWS_COMMUNITY");
}

// clang-format off
const Tour kAccounts{"Accounts", {
    {"AccountsPopupScreen", "signed out", Player::Calm, OpenAccounts},
    {"AccountsPopupScreen", "linked", Player::Calm, Taps({"Connect Game Account"}, OpenAccounts)},
    {"DeleteAccountScreen", "first question", Player::Calm, Taps({"Delete Account"}, OpenAccounts)},
    {"DeleteAccountScreen", "second question", Player::Calm, Taps({"Delete Account", "Continue"}, OpenAccounts)},
    {"InboxPopupScreen", "empty", Player::Rich, OpenInbox},
    {"InboxPopupScreen", "with messages", Player::Rich, GetInvited},
    {"InboxMessageWidget", "invitation", Player::Rich, Taps({"Open"}, GetInvited)},
    {"MessageRewardScreen", "gift", Player::Calm, GetAGift, Taps({"Claim"})},
    {"SocialButton", "with a badge", Player::Rich, GetNews},
    {"SocialsPopupScreen", "no news", Player::Calm, Taps({"#socialButton"})},
    {"SocialsPopupScreen", "news", Player::Calm, Taps({"#socialButton"}, GetNews)},
    {"MessageDisplayPopup", "with a reward", Player::Calm, Taps({"#socialButton", "Open"}, GetNews)},
    {"SocialsPopupScreen", "not connected", Player::Calm, Taps({"#socialButton", "Friends"})},
    {"SocialsPopupScreen", "connected", Player::Calm, Taps({"#socialButton", "Friends", "#connectButton", "Collect"})},
    {"SocialsPopupScreen", "community", Player::Calm, Taps({"#socialButton", "Community"})},
}};
// clang-format on

} // namespace
