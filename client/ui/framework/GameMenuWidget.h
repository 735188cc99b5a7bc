#pragma once

#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

// A panel inside a screen, which takes it through its own steps, also while the panel is switched off. The screen
// looks for its widgets once, when it first opens.
class GameMenuWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void FirstOpen() { OnFirstOpen(); }
    void Open() { OnOpen(); }
    void Refresh() { OnRefresh(); }
    void Close() { OnClose(); }

protected:
    virtual void OnFirstOpen() {}
    virtual void OnOpen() {}
    virtual void OnRefresh() {}
    virtual void OnClose() {}

private:
    BOOST_DESCRIBE_CLASS(GameMenuWidget, (Component), (), (), ())
};
