#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"

namespace engine {
class Text;
}

class ProgressBar;

// What the team costs against its salary cap, and what a season pass adds to the cap: the template SalaryCap.
class SalaryCapWidget : public GameMenuWidget {
public:
    static void MarkFields(Marks<SalaryCapWidget>&);

    void SetupCostText(int cost, int cap, int64_t temporarySeasonPassSalaryCap);

    Ref<Text> costText;
    Ref<ProgressBar> costBar;
    // The bonus that is held, and the one on offer.
    Ref<Text> seasonTicketPurchasedBonus;
    Ref<Text> seasonTicketPurchaseBonus;
    Ref<SceneObject> seasonPassExpired;
    Ref<SceneObject> seasonPassPurchase;
    Ref<SceneObject> seasonPassPurchased;

private:
    void OnFirstOpen() override;
    void OnOpen() override { OnRefresh(); }
    void OnRefresh() override;

    // An empty one hides all three.
    void ShowOnly(Ref<SceneObject> panel);
    Routine DoSalaryCapDropAnimation();

    Color m_defaultCostTextColor = Colors::kWhite;
    bool m_isDropping = false;

    BOOST_DESCRIBE_CLASS(SalaryCapWidget, (GameMenuWidget),
                         (costText, costBar, seasonTicketPurchasedBonus, seasonTicketPurchaseBonus, seasonPassExpired,
                          seasonPassPurchase, seasonPassPurchased),
                         (), ())
};
