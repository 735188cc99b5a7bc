#pragma once

#include "client/session/GameServerManager.h"
#include "client/ui/framework/Menu.h"
#include "engine/controls/Button.h"

#include <deque>
#include <vector>

class GameMenuWidget;
class MenuAudioEvents;

namespace engine {
class Graphic;
class Image;
class Sprite;
class Text;
} // namespace engine

// A screen that also derives from this never shows the header's back button.
class IHideBackButton {
protected:
    ~IHideBackButton() = default;
};

// A screen that also derives from this waits however long the player is away. Under any other the game begins anew
// after a while, and what these show is never shown again.
class IOutlastAbsence {
protected:
    ~IOutlastAbsence() = default;
};

// Sets the bars, takes the widgets inside it through its own steps, and runs what was queued for it. A screen that
// overrides a step calls the base first; only a DialogScreen opens and closes without it.
class GameMenuBase : public Menu {
public:
    enum class BarState { Hide, Show, Inherit };
    BOOST_DESCRIBE_NESTED_ENUM(BarState, Hide, Show, Inherit)

    BarState ShowBottomBar = BarState::Show;
    BarState ShowTopBar = BarState::Show;

protected:
    static Ref<MenuAudioEvents> audioEvents();

    void OnFirstOpen() override;
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;

    void QueueAction(const Callback<>&, bool externalFunction);
    // In the next frame, or once what flies into the header has arrived.
    void RunQueue();

private:
    struct QueuedAction {
        bool externalFunction;
        Callback<> action;
    };

    void TellWidgets(void (GameMenuWidget::*step)()) const;
    // Sets the bars and runs the queue.
    void Arrive();
    void PendingActions();

    std::vector<Ref<GameMenuWidget>> m_childWidgets;
    std::deque<QueuedAction> m_queuedActions;

    BOOST_DESCRIBE_CLASS(GameMenuBase, (Menu), (ShowBottomBar, ShowTopBar), (), ())
};

// Unless its template says otherwise, it leaves the screens below it and the bars as they are.
class GamePopupBase : public GameMenuBase {
public:
    GamePopupBase();

    // Both close it, until they are overridden.
    virtual void OnCloseButtonClicked();
    virtual void OnOkButtonClicked();

    static void MarkFields(Marks<GamePopupBase>&);

    Ref<Button> okButton;
    Ref<Button> closeButton;

protected:
    // Wires the two buttons, so an override calls it.
    void OnWake() override;

private:
    BOOST_DESCRIBE_CLASS(GamePopupBase, (GameMenuBase),
                         (okButton, closeButton, OnCloseButtonClicked, OnOkButtonClicked), (), ())
};

// The base of a full screen T.
template<class T>
class GameMenu : public MenuOf<T, GameMenuBase> {
public:
    // Actions run in order, a frame after the screen has opened or come back on top. When one opens something over it,
    // the external ones wait for its return and the others are dropped. Throws while the screen does not exist.
    static void QueueShowAction(const Callback<>& action, bool externalFunction)
    {
        GameMenu::Instance()->QueueAction(action, externalFunction);
    }

private:
    BOOST_DESCRIBE_CLASS(GameMenu, (GameMenuBase), (), (), ())
};

// The base of a dialog T.
template<class T>
class GamePopup : public MenuOf<T, GamePopupBase> {
    BOOST_DESCRIBE_CLASS(GamePopup, (GamePopupBase), (), (), ())
};
