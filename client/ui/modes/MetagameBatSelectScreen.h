#pragma once

#include "client/Prelude.h"
#include "client/common/NotYetBuilt.h"
#include "engine/base/Event.h"

// The choice of a bat for the big swing race, on the way into a match.
class MetagameBatSelectScreen {
public:
    static void Show(const Callback<>& onPlayPressed)
    {
        NotYetBuilt("MetagameBatSelectScreen.Show");
        onPlayPressed();
    }
};
