#pragma once

#include "client/ui/framework/GameMenu.h"

// A screen or popup that also derives from this takes all the header's buttons out of use, since they would lead away
// in the middle of something.
class ILockHeader : public IHideBackButton {
protected:
    ~ILockHeader() = default;
};
