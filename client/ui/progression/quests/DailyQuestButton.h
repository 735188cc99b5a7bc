#pragma once

#include "client/ui/framework/GameMenuWidget.h"

// The way to the quests, with the number that can be claimed.
class DailyQuestButton : public GameMenuWidget {
public:
    void OnClick();

private:
    BOOST_DESCRIBE_CLASS(DailyQuestButton, (GameMenuWidget), (OnClick), (), ())
};
