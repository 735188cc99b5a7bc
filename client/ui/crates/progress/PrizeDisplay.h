#pragma once

#include "client/rules/economy/LoginRewardData.h"
#include "client/session/GameServerManager.h"
#include "client/ui/crates/packs/GachaItemType.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

namespace engine {
class Image;
class Text;
} // namespace engine

class CardDetailsWidget;
class DynamicImage;
class EmoteDisplay;
class TestInventoryIcon;

// One prize of any kind with its amount, wherever rewards are listed: the template Prize.
class PrizeDisplay : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;
    using LoginRewards = GameServer::LoginRewardData::LoginRewards;

    // The kind of a currency has that currency's name.
    // clang-format off
    enum class RewardType {
        PlayerCard, CardPack, Bat, Regular, Premium, SeasonTicket, Emote, Portrait, HomeRun, SalaryCapIncrease,
        BallTrail, Energy, PremiumToken, EventToken, GenericToken, Boost,
    };
    // clang-format on
    BOOST_DESCRIBE_NESTED_ENUM(RewardType, PlayerCard, CardPack, Bat, Regular, Premium, SeasonTicket, Emote, Portrait,
                               HomeRun, SalaryCapIncrease, BallTrail, Energy, PremiumToken, EventToken, GenericToken,
                               Boost)

    struct Prize {
        RewardType type{};
        std::string id;
        int amount = 1;
        bool showAmount = false;

        bool operator==(const Prize&) const = default;
    };

    // The amount is {0} of the format. These two answer false for a kind that has no picture.
    bool Setup(RewardType, const std::string& data, const GameState&, int amount, bool showRewardAmount,
               std::string_view rewardFormat);
    bool Setup(GachaItemType, const std::string& item, const GameState&, int amount, bool showAmount,
               std::string_view amountFormat);
    void Setup(const Prize&, const GameState&);
    // These two show the first prize, and throw for a reward that has none.
    void Setup(const LoginRewards&, const GameState&);
    void SetupFromPendingReward(const std::optional<GameServer::PendingReward>&);
    // Of each kind the first.
    static std::vector<Prize> GetMultiplePrizes(const LoginRewards&, const GameState&);

    Ref<Text> AmountText() const { return m_rewardAmount; }
    void ShowAmount(bool show);
    // Season tickets need a pass that can take them.
    bool CanClaimPrize(const GameState&) const;

    static void MarkFields(Marks<PrizeDisplay>&);

private:
    void HidePictures();
    bool ShowPicture(RewardType, const std::string& id, const GameState&, int amount);
    void ShowPlayerCard(const std::string& cardId, const GameState&);
    void ShowCardPack(const std::string& crateKey);
    void ShowBat(const std::string& batId, const GameState&);
    void ShowBoost(const std::string& boostId);
    Ref<SceneObject> CurrencyDisplay(RewardType) const;

    bool m_showAmountAlways = false;
    bool m_useHighResolutionCardPack = false;
    bool m_showBatRank = false;
    Ref<Text> m_rewardAmount;
    // The large one serves where there is no small one.
    Ref<TestInventoryIcon> m_playerCard;
    Ref<CardDetailsWidget> m_largePlayerCard;
    Ref<DynamicImage> m_cardPackImage;
    Ref<DynamicImage> m_batIcon;
    std::vector<Ref<Image>> m_batRarityIcons;
    Ref<SceneObject> m_coinDisplay, m_gemDisplay, m_seasonTicketDisplay, m_energyDisplay, m_premiumTokenDisplay,
        m_eventTokenDisplay, m_genericTokenDisplay;
    Ref<EmoteDisplay> m_emoteDisplay;
    Ref<DynamicImage> m_portraitDisplay;
    // The ground of the amount on a card.
    Ref<SceneObject> m_cardAmountPlate;
    Ref<SceneObject> m_portraitContainer;
    Ref<DynamicImage> m_homeRunIcon;
    Ref<DynamicImage> m_ballTrailIcon;
    Ref<SceneObject> m_salaryCapIncreaseContainer;
    Ref<Text> m_salaryCapIncreaseText;
    Ref<Image> m_boostImage;

    BOOST_DESCRIBE_CLASS(PrizeDisplay, (Component), (), (),
                         (m_showAmountAlways, m_useHighResolutionCardPack, m_showBatRank, m_rewardAmount, m_playerCard,
                          m_largePlayerCard, m_cardPackImage, m_batIcon, m_batRarityIcons, m_coinDisplay, m_gemDisplay,
                          m_seasonTicketDisplay, m_energyDisplay, m_premiumTokenDisplay, m_eventTokenDisplay,
                          m_genericTokenDisplay, m_emoteDisplay, m_portraitDisplay, m_cardAmountPlate,
                          m_portraitContainer, m_homeRunIcon, m_ballTrailIcon, m_salaryCapIncreaseContainer,
                          m_salaryCapIncreaseText, m_boostImage))
};
