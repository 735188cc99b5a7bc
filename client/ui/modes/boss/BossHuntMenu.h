#pragma once

#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"

class BossHuntTuning;
class DynamicImage;

namespace GameServer {
class BossHuntFunctions;
}

// What the screens of the solo hunt and of the club's hunt all have: the event, and its art behind them.
class BossHuntMenu : public GameMenuBase, public IHideBackButton {
protected:
    struct HuntEvent {
        std::string key;
        std::string id;
        GameServer::OpsTuningType type = GameServer::OpsTuningType::Invalid;
    };

    // One for each kind of hunt. It outlasts the screens, which end with every match.
    static HuntEvent& CurrentEvent(bool isClanEvent);
    static GameServer::BossHuntFunctions Hunt();
    static void ShowRefusal();

    virtual bool IsClanEvent() const = 0;
    // On every opening and refresh. An override calls the base first.
    virtual void SetupScreen();
    void OnOpen() override;
    void OnRefresh() override;
    // He stays as he was last shown.
    void ShowBoss(bool isBeaten);

    const HuntEvent& Current() const { return CurrentEvent(IsClanEvent()); }
    Ref<BossHuntTuning> Visuals() const;
    // Zero once it is over, also if another event has begun.
    TimeSpan TimeLeft() const;

    Ref<DynamicImage> m_background, m_border, m_bannerImage;
    Ref<Text> m_title;

private:
    bool m_isBossBeaten = false;

    BOOST_DESCRIBE_CLASS(BossHuntMenu, (GameMenuBase), (), (m_background, m_border, m_bannerImage, m_title), ())
};

// The screen T of one of the two hunts.
template<class T, class Base, bool isClanEvent>
class BossHuntMenuOf : public MenuOf<T, Base> {
public:
    using MenuOf<T, Base>::Show;

    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType eventType)
    {
        BossHuntMenu::CurrentEvent(isClanEvent) = {eventKey, eventId, eventType};
        Show();
    }

protected:
    bool IsClanEvent() const final { return isClanEvent; }
};
