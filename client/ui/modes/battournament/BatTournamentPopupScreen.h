#pragma once

#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImage;
class DynamicImageSlamPresentation;
class TimerText;

// The two bats that earn more coins in ordinary matches while the event runs. There is nothing to enter.
class BatTournamentPopupScreen : public GamePopup<BatTournamentPopupScreen> {
public:
    static void Show(const std::string& eventKey, const std::string& eventId, GameServer::OpsTuningType);

private:
    void Init(const std::string& eventKey, DateTime end);
    Routine ShowTimeLeft(DateTime end);

    Ref<TimerText> m_timeLeftText;
    Ref<Text> m_bat1Text, m_bat2Text;
    Ref<DynamicImage> m_bat1Image, m_bat2Image;
    Ref<Text> m_bat1Bonus, m_bat2Bonus;
    Ref<DynamicImageSlamPresentation> m_presentation;

    RoutineHandle m_timeLeft;

    BOOST_DESCRIBE_CLASS(BatTournamentPopupScreen, (GamePopup), (), (),
                         (m_timeLeftText, m_bat1Text, m_bat2Text, m_bat1Image, m_bat2Image, m_bat1Bonus, m_bat2Bonus,
                          m_presentation))
};
