#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

namespace engine {
class Text;
}

class BatItemDisplayWidget;
class BoostWidget;
class CardDetailsWidget;
class CurrencyItemWidget;
class DynamicImage;
class EmoteDisplay;
class EquipmentWidget;
class SeasonTicketItemWidget;
class TokenItemWidget;

// One granted reward that is neither a card nor equipment: large in the reveal, small in its summary. Each setup hides
// what the last one showed, and throws a LookupError for an id that has no look.
class RewardItemWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetupClubMedals(int64_t amount);
    void SetupSeasonTicketCurrency(int64_t amount, bool willAnimate);
    // Card tokens too.
    void SetupCurrency(GameServer::CurrencyType, int64_t amount);
    void SetupEmote(const std::string& emoteId);
    void SetupPortrait(const std::string& portraitId);
    void SetupHomeRun(const std::string& homeRunId);
    void SetupBallTrail(const std::string& ballTrailId);
    void SetupBat(const std::string& batId, int amount);
    void SetupBoost(const std::string& boostId, int amount);
    virtual void ResetDisplay();

    Ref<SeasonTicketItemWidget> seasonTicketItem;

protected:
    void ShowOnly(Ref<SceneObject> part);

private:
    Ref<CurrencyItemWidget> m_currencyItem;
    Ref<TokenItemWidget> m_tokenItem;
    Ref<EmoteDisplay> m_emoteItem;
    Ref<BatItemDisplayWidget> m_batItem;
    Ref<BoostWidget> m_boostItem;
    Ref<SceneObject> m_clubMedalsItem;
    Ref<Text> m_clubMedalsText;
    // These three are shown through their parents.
    Ref<DynamicImage> m_portraitItem, m_homeRunIcon, m_ballTrailIcon;
    Ref<Text> m_ballTrailNameText;

    BOOST_DESCRIBE_CLASS(RewardItemWidget, (Component), (seasonTicketItem), (),
                         (m_currencyItem, m_tokenItem, m_emoteItem, m_batItem, m_boostItem, m_clubMedalsItem,
                          m_clubMedalsText, m_portraitItem, m_homeRunIcon, m_ballTrailIcon, m_ballTrailNameText))
};

// One cell of the summary.
class SummaryRewardItemWidget : public RewardItemWidget {
public:
    // Their counts include the copies that the rewards turned into something else.
    void SetupCard(const GameServer::GrantedRewards::ICard&, const GameServer::GrantedRewards&);
    void SetupEquipment(const GameServer::GrantedRewards::ICard&, const GameServer::GrantedRewards&);
    void ResetDisplay() override;

private:
    Ref<CardDetailsWidget> m_cardItem;
    Ref<EquipmentWidget> m_equipmentItem;

    BOOST_DESCRIBE_CLASS(SummaryRewardItemWidget, (RewardItemWidget), (), (), (m_cardItem, m_equipmentItem))
};
