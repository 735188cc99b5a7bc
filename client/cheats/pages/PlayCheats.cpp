/*
 * Supplies two small pages, one for matchmaking history and one for minigames. The matchmaking
 * entries are all Shared, while the prize wheel runs in two steps here: one plugin call starts it
 * and a second, made from the dialog's callback, ends it and shows the prize.
 */
#include "client/backend_kit/Plugin.h"
#include "client/cheats/pages/CheatBase.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/modes/pegball/PegballScreen.h"

namespace Vantor::ScorcherCheats {

namespace {

// The roll is already known from the start call, so the dialog can show it before the prize is
// collected.
void StartPrizeWheel()
{
    const JSONNode wheel = Plugin::CallQSDKFunction("Command_Start_PrizeWheel").GetJSONNode();
    const std::string id = wheel["UID"].GetString();
    // Holds its own copy of the id, because it runs after this function has returned and must end
    // the same wheel that was started.
    const auto finish = [id] {
        const JSONNode prize = Plugin::CallQSDKFunction("Command_End_PrizeWheel", id).GetJSONNode();
        OpenCrateScreen::Show(GameServer::GrantedRewards::FromJSONNode(prize), std::string());
    };
    GenericPopupScreen::DoubleConfirmationDialog(
        "Prize Wheel", Format("UID: {0}\nYou rolled: {1}", id, wheel["Result"].GetLong()), finish, false);
}

} // namespace

class PvpCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override
    {
        return {
            Shared("AllowMatchRecent"),
            Shared("NoMatchRecent"),
            Shared("MM_ClearHistory"),
        };
    }

    BOOST_DESCRIBE_CLASS(PvpCheats, (CheatBase), (), (), ())
};

// Both entries open screens, hence InMenus.
class MinigameCheats : public CheatBase {
    std::vector<CheatEntry> Entries() override
    {
        return {
            {"StartPrizeWheel", StartPrizeWheel, InMenus()},
            {"StartPegball", [] { PegballScreen::Show(true); }, InMenus()},
        };
    }

    BOOST_DESCRIBE_CLASS(MinigameCheats, (CheatBase), (), (), ())
};

REGISTER_CLASS(PvpCheats);
REGISTER_CLASS(MinigameCheats);

} // namespace Vantor::ScorcherCheats
