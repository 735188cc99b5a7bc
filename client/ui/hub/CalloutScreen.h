#pragma once

#include "client/common/NotYetBuilt.h"

// The mascot's hints.
class CalloutScreen {
public:
    static void Hide() { NotYetBuilt("CalloutScreen.Hide"); }
};
