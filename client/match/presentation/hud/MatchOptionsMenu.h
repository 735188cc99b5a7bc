#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The switches of a running match, and its forfeit. So far only what the match calls.
class MatchOptionsMenu : public Component {
public:
    // False when an event mode ends the match in its own way.
    using OnForfeitDelegate = Callback<bool /*standardForfeit*/>;

    void Open(OnForfeitDelegate onForfeitConfirmed);
    void Close();
    bool IsOpen() const { return static_cast<bool>(m_onForfeitConfirmed); }
    void OnForfeitButtonPressed();

private:
    OnForfeitDelegate m_onForfeitConfirmed;

    BOOST_DESCRIBE_CLASS(MatchOptionsMenu, (Component), (), (), ())
};
