#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

// The modal dialog of a match. So far only what the match calls.
class MatchDialog : public Component {
public:
    enum class Response { Yes, No };
    // None when it was closed without an answer.
    using OnClose = Callback<std::optional<Response>>;

    void OpenYesDialog(const std::string& title, const std::string& message, const std::string& yesLabel,
                       OnClose onClose);
    bool IsOpen() const { return false; }

    BOOST_DESCRIBE_CLASS(MatchDialog, (Component), (), (), ())
};
