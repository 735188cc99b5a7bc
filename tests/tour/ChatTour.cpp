#include "client/ui/social/chat/ChatInterface.h"
#include "client/ui/social/chat/MessageWidget.h"
#include "client/ui/social/chat/SelectCardRequestScreen.h"
#include "tests/support/Chat.h"
#include "tests/support/Clubs.h"
#include "tests/support/RulesStage.h"
#include "tests/tour/Tour.h"

namespace {

using namespace GameServer;

void Talk(GameStage& game)
{
    OpenMessageBoard(game);
    game.Wait(TimeSpan::FromMinutes(5));
    ChatMate first(ChatMate::IdOfMember(0)), second(ChatMate::IdOfMember(1));
    first.Send("_CLAN_SYSTEM_", "$CHAT_CLAN_PROMOTED",
               {{"senderName", "Wow Mammoth Mums"}, {"targetMemberId", second.teamId}, {"rank", 30}},
               TimeSpan::FromMinutes(4));
    second.Say("Thanks, skipper!", TimeSpan::FromMinutes(3));
    second.Say("Two more wins and we are in the promotion zone. Who has energy left?", TimeSpan::FromMinutes(3));
    game.Tap("#chatButton");
    game.Type("Count me in!");
    game.Tap("#sendButton");
}

void TypeALongLine(GameStage& game)
{
    ChatMate("stranger").Say("<size=300> Привет! 你好! Γεια! 😀", TimeSpan::FromSeconds(-5));
    OpenMessageBoard(game);
    game.Tap("#chatButton");
    game.Type("What a finish! Bottom of the ninth, two out, and the ball went through the smallest door of them all");
}

// The result of a week with its crate, what the club says, and who has bought the season pass.
void HearTheNews(GameStage& game)
{
    game.Wait(TimeSpan::FromDays(7));
    RulesStage::Do("DEBUG_PurchaseSeasonPass");
    OpenMessageBoard(game);
}

void FoundAClub(GameStage& game)
{
    Clubs::Found(game);
    OpenMessageBoard(game);
}

void SwitchChatOff(GameStage& game)
{
    OpenMessageBoard(game);
    ChatInterface::Instance()->SetIsChatEnabled(false);
}

void ChooseACard(GameStage& game)
{
    OpenMessageBoard(game);
    game.Tap("#requestCardButton");
    game.Tap("#cardChoice");
}

void RequestACard(GameStage& game)
{
    ChooseACard(game);
    game.Tap("Request");
    game.Tap("OK");
}

void AskToSkip(GameStage& game)
{
    RequestACard(game);
    game.See("Your request is up!");
    game.Tap("#requestCardButton");
}

void ShowCooldown(GameStage&)
{
    CardRequestCooldownScreen::Show("UI_CLUB_REQUESTCARDS_COOLDOWN_TITLE", "UI_CLUB_REQUESTCARDS_NOTIFICATION01", true);
}

// clang-format off
const Tour kChat{"Chat", {
    {"ClubMessageBoardWidget", "with requests", Player::Rich, OpenMessageBoard},
    {"ClubMessageBoardWidget", "empty", Player::Rich, FoundAClub},
    {"MessageWidget", "in a talk", Player::Rich, Talk},
    {"ClubMessageBoardWidget", "typing below other scripts", Player::Rich, TypeALongLine},
    {"ClanChatSeasonPassBoughtMessageWidget", "below a prize", Player::Rich, HearTheNews},
    {"ClubMessageBoardWidget", "switched off", Player::Rich, SwitchChatOff},
    {"SelectCardRequestScreen", "with a choice", Player::Rich, ChooseACard},
    {"ClubDonationMessageWidget", "of the player", Player::Rich, RequestACard},
    {"GenericPopupScreen", "offering to skip the cooldown", Player::Rich, AskToSkip},
    {"CardRequestCooldownScreen", "with a message", Player::Calm, ShowCooldown},
}};
// clang-format on

} // namespace
