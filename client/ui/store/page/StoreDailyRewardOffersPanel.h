#pragma once

#include "client/rules/economy/DailyRewardsFunctions.h"
#include "engine/core/Component.h"

class CurrencyText;
class TimerText;

namespace engine {
class Button;
class Text;
} // namespace engine

// The offers of daily gems. Once one is bought it shows only that one, with the day's claim.
class StoreDailyRewardOffersPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct Section {
        // Opens the offer.
        Ref<Button> button;
        Ref<SceneObject> buyMarker, hiredMarker;
        Ref<CurrencyText> total;
        std::string descriptionLoc;

        BOOST_DESCRIBE_CLASS(Section, (), (button, buyMarker, hiredMarker, total, descriptionLoc), (), ())
    };

    void Setup();
    void ClaimPressed();

private:
    using OfferData = GameServer::DailyRewardsFunctions::OfferData;
    enum class State { ForSale, Waiting, Claimable };

    void OnWake() override;
    void OnEnable() override;

    static State CurrentState();
    const Section& ShowSection(const OfferData&, bool isForSale);
    void ShowActiveOffer(const OfferData&);
    Routine UpdateTimers();

    // By DailyRewardManagerType.
    std::vector<Section> m_sections;
    Ref<SceneObject> m_parentContainer, m_claimPanel;
    Ref<CurrencyText> m_gemReward;
    Ref<Button> m_claimButton;
    Ref<TimerText> m_timeLeft, m_totalTimeLeft;
    Ref<Text> m_daysRemainingText, m_eachDayRewardText, m_descText;

    State m_shownState = State::ForSale;
    DateTime m_shownDay;

    BOOST_DESCRIBE_CLASS(StoreDailyRewardOffersPanel, (Component), (ClaimPressed), (),
                         (m_sections, m_parentContainer, m_claimPanel, m_gemReward, m_claimButton, m_timeLeft,
                          m_totalTimeLeft, m_daysRemainingText, m_eachDayRewardText, m_descText))
};
