#include "client/common/NotYetBuilt.h"
#include "client/ui/crates/CoinRewardPopupScreen.h"
#include "client/ui/crates/OpenCrateScreen.h"
#include "client/ui/crates/PrizeDisplay.h"
#include "client/ui/crates/RecoverPickItemPopup.h"
#include "client/ui/crates/TokenConvertPopupScreen.h"

using namespace GameServer;

void OpenCrateScreen::Show(const std::optional<GrantedRewards>& rewards, const RevealCallback& onScreenClosed, Source)
{
    NotYetBuilt("OpenCrateScreen.Show");
    if (rewards)
        onScreenClosed(gamestate(), *rewards);
}
void OpenCrateScreen::Show(const std::optional<GrantedRewards>& r, const RewardVisual*, const RevealCallback& c,
                           Source s)
{
    Show(r, c, s);
}
void OpenCrateScreen::Show(const std::optional<GrantedRewards>& r, const std::string&, const RevealCallback& c,
                           Source s)
{
    Show(r, c, s);
}
const OpenCrateScreen::RewardVisual* OpenCrateScreen::GetRewardVisualKey(const GrantedRewards&)
{
    return nullptr;
}
void OpenCrateScreen::ReturnToHubAfterComplete(const GameState&, const GrantedRewards&) {}
bool OpenCrateScreen::AttemptReturnToHubAfterComplete(const GameState&, const GrantedRewards&)
{
    return false;
}
Sequence OpenCrateScreen::ShowCurrencyPresentation(const std::optional<GrantedRewards>&, std::optional<Vector3>)
{
    return {};
}
void CoinRewardPopupScreen::Show(int64_t, Ref<CurrencyHeaderWidget>, const std::string&) {}
void CoinRewardPopupScreen::Show(CurrencyType, int64_t, const std::string&) {}
void CoinRewardPopupScreen::SetOnCloseAction(const Callback<>& action)
{
    action();
}
bool TokenConvertPopupScreen::AttemptToShowTokenConversion(const GameState&, const GrantedRewards&,
                                                           const RevealCallback&)
{
    return false;
}
void RecoverPickItemPopup::ShowCards(const std::string&, const ChoiceReward&, const OnPickRewardCallback&) {}
void RecoverPickItemPopup::ShowBats(const std::string&, const ChoiceReward&, const OnPickRewardCallback&) {}
void RecoverPickItemPopup::Show(const std::string&, const GrantedRewards&, const OnPickRewardCallback&) {}
bool PrizeDisplay::Setup(RewardType, const std::string&, const GameState&, int, bool, std::string_view)
{
    return false;
}
bool PrizeDisplay::Setup(GachaItemType, const std::string&, const GameState&, int, bool, std::string_view)
{
    return false;
}
void PrizeDisplay::Setup(const Prize&, const GameState&) {}
void PrizeDisplay::Setup(const LoginRewards&, const GameState&) {}
void PrizeDisplay::SetupFromPendingReward(const std::optional<PendingReward>&) {}
void PrizeDisplay::ShowAmount(bool) {}
