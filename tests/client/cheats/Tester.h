/*
 * Drives the cheat window and the debug screen on top of a match stage. Controls are found by the
 * caption a player would read, then pressed or filled in, and frames are run afterwards so that
 * the game can react.
 */
#pragma once

#include "client/cheats/DebugScreen.h"
#include "client/cheats/window/CheatControls.h"
#include "client/cheats/window/CheatUi.h"
#include "engine/controls/Button.h"
#include "engine/device/Input.h"
#include "engine/text/Text.h"
#include "tests/support/MatchStage.h"

// Somebody who has started the development configuration.
class Tester : public MatchStage {
public:
    explicit Tester(Player player = Player::Calm, std::string buildConfig = "Development")
        : MatchStage(player, std::move(buildConfig))
    {}

    void PressKey()
    {
        Input::Feed(Key::FourFingers);
        Frame(2);
    }

    // The key is fed only while the window is closed. "Match" taps the caption "Match Cheats".
    void OpenPage(std::string_view page)
    {
        if (!CheatUi::Instance()->IsOpen())
            PressKey();
        Tap(std::string(page) + " Cheats");
    }

    // Of the cheat window or the debug screen, wherever their lists are scrolled to.
    static Ref<SceneObject> Control(std::string_view caption)
    {
        // An open cheat window takes precedence over the debug screen. The first label with
        // exactly this caption wins, and its parent is the control.
        const Ref<CheatUi> window = CheatUi::Instance();
        const Ref<SceneObject> list =
            window->IsOpen() ? window->cheatContent->Owner() : DebugScreen::Instance()->Owner();
        for (const Ref<Text>& label : list->GetComponentsInChildren<Text>())
            if (label->GetText() == caption)
                return label->Owner()->Parent();
        throw LookupError("No control is called " + std::string(caption));
    }

    void Press(std::string_view caption)
    {
        Control(caption)->GetComponent<Button>()->Press();
        Frame();
    }

    void Enter(std::string_view caption, std::string_view text)
    {
        const Ref<TextInput> field = Control(caption)->GetComponentInChildren<TextInput>();
        // The field gets the focus before the Enter key is fed, and the text is set in between, so
        // the key confirms the new text.
        field->Focus();
        field->SetText(text);
        Input::Feed(Key::Enter);
        Frame(2);
    }
};
