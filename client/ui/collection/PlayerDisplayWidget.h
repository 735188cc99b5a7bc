#pragma once

#include "client/ui/framework/GameMenuWidget.h"

// The player's picture in its frame.
class PlayerDisplayWidget : public GameMenuWidget {
private:
    void OnOpen() override;

    BOOST_DESCRIBE_CLASS(PlayerDisplayWidget, (GameMenuWidget), (), (), ())
};
