#pragma once

#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/crates/reveal/RevealCallback.h"

class TimerText;

namespace engine {
class Text;
}

// What the tiles and the popups of the store's daily items have in common.
namespace StoreItems {

using Rewards = std::optional<GameServer::GrantedRewards>;

void ShowGems();
// Asks for a yes, or else names what is missing and offers the way to more. The header shows the balance meanwhile.
void AskToBuy(const GameServer::CurrencyDict& cost, const Callback<>& purchase, const Callback<>& getMore = &ShowGems);
void ShowConfirmation(const GameServer::CurrencyDict& cost, const Callback<>& purchase);
void ShowOfferUnavailable();
void ShowStock(Ref<Text>, int amount);

// Each runs its command and reports it. A refusal answers no rewards, and the player has been told.
Rewards BuyCard(const std::string& cardId);
Rewards BuyEquipment(const std::string& equipmentId);
Rewards BuyBat(const std::string& batId, bool isAimBat);
Rewards BuyBoost(const std::string& boostId, int amount);
Rewards BuyCosmetic(GameServer::CosmeticType, const std::string& cosmeticId, int index);
// The vendor's congratulations, and the reveal.
void CelebrateBats(const std::string& batId, const Rewards&, const RevealCallback& onClosed);
// With its reveal. False when it was refused.
bool ClaimFreeItem(bool isRewardVideo);

} // namespace StoreItems

// Counts down to the next offers while it is enabled.
class CardOffersTimer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // With the time left, at once and then every second.
    Event<TimeSpan> onTick;

private:
    void OnEnable() override { m_refreshTimer = StartRoutine(UpdateRefreshTimer()); }
    void OnDisable() override { m_refreshTimer.Stop(); }
    Routine UpdateRefreshTimer();

    Ref<TimerText> m_timerText;
    RoutineHandle m_refreshTimer;

    BOOST_DESCRIBE_CLASS(CardOffersTimer, (Component), (), (), (m_timerText))
};
