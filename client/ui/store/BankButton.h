#pragma once

#include "client/common/NotYetBuilt.h"
#include "client/common/Singleton.h"

// The piggy bank that slides in beside the screens that pay into it.
class BankButton : public Singleton<BankButton> {
public:
    bool IsShowing() const { return false; }
    void Show(Ref<Transform> /*parent*/, float /*slideDuration*/, bool /*showValueBubble*/, bool /*interactable*/)
    {
        NotYetBuilt("BankButton.Show");
    }
    // Where coins fly to.
    Ref<Transform> CoinIcon() const { return GetTransform(); }
    void Hide(bool /*instant*/) { NotYetBuilt("BankButton.Hide"); }
};
