#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

#include <array>

class GameModeHubButton;
class SpecialOfferWidget;

// The tiles at the hub's sides: what is running now, the earliest first, and the offers that there is room for.
class HubScreenWidgets : public Component {
public:
    enum class EventMode { MetaGame1v1, SpecialEvent, GameMode };

    void BuildSpecialOfferWidgets();

private:
    void OnEnable() override;
    void OnDisable() override { StopAllRoutines(); }

    void BuildEventWidgets();
    Routine Poll(void (HubScreenWidgets::*refresh)(), float seconds);

    void RefreshEventContents();
    // Each answers whether its tile shows.
    bool ShowGameMode(GameModeHubButton&) const;
    bool ShowMetagame(GameModeHubButton&) const;
    bool ShowSpecialEvent(GameModeHubButton&) const;
    void OrderEventWidgets(Ref<GameModeHubButton>);

    void RefreshSalesOfferContents();
    std::vector<std::string> ChooseOffers() const;

    Ref<SceneObject> m_leftWidgetList;
    int m_maxWidgets = 5;
    Ref<GameModeHubButton> m_eventWidget;
    std::string m_clubEventSpriteName;
    std::string m_seriesSpriteName;
    std::vector<Ref<SpecialOfferWidget>> m_specialOfferPool;

    // By EventMode.
    std::array<Ref<GameModeHubButton>, 3> m_eventWidgetsList;
    std::vector<Ref<GameModeHubButton>> m_activeWidgets;
    RoutineHandle m_offerRoutine;

    BOOST_DESCRIBE_CLASS(HubScreenWidgets, (Component), (BuildSpecialOfferWidgets), (),
                         (m_leftWidgetList, m_maxWidgets, m_eventWidget, m_clubEventSpriteName, m_seriesSpriteName,
                          m_specialOfferPool))
};
