#pragma once

#include "client/rules/core/CurrencyType.h"
#include "client/ui/crates/packs/GachaItemType.h"
#include "client/ui/framework/GameMenu.h"

class BallTrailEffectPurchaseScreen;

// Steps a purchase popup to the item before or after its own. The template is "AdjacentArrows".
class PurchasePopupScreenAdjacentArrows : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // They hide unless the id has neighbours in the list.
    void SetListWithIAP(const std::string& id, std::optional<GameServer::CurrencyType>);
    void SetListWithCoins(const std::string& id);
    void SetListWithEventTokens(const std::string& id);
    void SetListWithPremiumTokens(const std::string& id);
    void SetListWithCrates(const std::string& id);
    void SetListWithCosmetics(const std::string& id);
    void SetListWithBats(const std::string& id);
    // The store's daily items of that type.
    void SetListWithItems(const std::string& id, GachaItemType);
    // The screen that the list of cosmetics steps.
    void SetInstance(Ref<BallTrailEffectPurchaseScreen> screen);

    void OnLeftArrow() { Step(-1); }
    void OnRightArrow() { Step(1); }

private:
    using Opener = std::function<void(const std::string& id)>;

    void SetList(std::vector<std::string> ids, const std::string& id, Opener);
    std::optional<int> ReturnPositionFromString(const std::string& id) const;
    void Step(int places);

    Ref<Button> m_LeftArrow;
    Ref<Button> m_RightArrow;

    Ref<BallTrailEffectPurchaseScreen> m_popupInstance;
    std::vector<std::string> m_purchaseIdList;
    int m_position = 0;
    Opener m_open;

    BOOST_DESCRIBE_CLASS(PurchasePopupScreenAdjacentArrows, (Component), (OnLeftArrow, OnRightArrow), (),
                         (m_LeftArrow, m_RightArrow))
};
