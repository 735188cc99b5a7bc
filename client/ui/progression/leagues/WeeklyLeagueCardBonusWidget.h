#pragma once

#include "client/ui/framework/GameMenuWidget.h"

namespace engine {
class Text;
}

// How many more cards a crate holds thanks to the player's league. It hides where there is no bonus.
class WeeklyLeagueCardBonusWidget : public GameMenuWidget {
public:
    // Cut to a whole number.
    static int Percentage(double bonus);

    // The empty id stands for any crate.
    void Populate(std::string packId);

private:
    void OnOpen() override { Populate(m_displayPackId); }
    void OnRefresh() override { Populate(m_displayPackId); }

    Ref<Text> m_percentage;
    std::string m_displayPackId;

    BOOST_DESCRIBE_CLASS(WeeklyLeagueCardBonusWidget, (GameMenuWidget), (), (), (m_percentage))
};
