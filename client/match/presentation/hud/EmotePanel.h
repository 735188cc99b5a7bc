#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The emote wheel and both players' bubbles. So far only what the match calls.
class EmotePanel : public Component {
public:
    void ShowToggleButton(bool show);
    // Throws a LookupError for a key that is unknown.
    void PresenteEmote(int playerIndex, const std::string& emoteKey);
    void HideEmote(int playerIndex);
    void TryToggleOff();

    Event<int, const std::string&> OnEmoteShown;

    BOOST_DESCRIBE_CLASS(EmotePanel, (Component), (), (), ())
};
