#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The score panel of the event modes. So far only what the match calls.
class MatchGameModeHud : public Component {
public:
    void SetActive(bool);

    BOOST_DESCRIBE_CLASS(MatchGameModeHud, (Component), (), (), ())
};
