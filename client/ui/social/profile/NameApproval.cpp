/*
 * Puts a text through the local filter and, if it passes, through a backend request, and turns
 * either outcome into one Verdict. A text that fails locally is answered at once, before Ask
 * returns, and no request is sent.
 */
#include "client/ui/social/profile/NameApproval.h"

#include "client/common/Localization.h"
#include "client/session/GameNimbusRequests.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/social/profile/LocalProfanityFilter.h"
#include "engine/data/Json.h"

namespace NameApproval {
namespace {

// A missing member says neither true nor false, so an answer without "Result" is not an
// acceptance.
bool Says(const Json& answer, std::string_view key, bool value)
{
    const Json* member = answer.Find(key);
    return member && *member == Json(value);
}

} // namespace

void Ask(Kind kind, const std::string& text, std::string_view waitingTerm, const Callback<Verdict>& onVerdict)
{
    if (!LocalProfanityFilter::Validate(text))
        return onVerdict(Verdict::Profane);

    LoadingScreen::Show(Localization::Get(waitingTerm), false);
    const auto onAnswer = [onVerdict](bool success, const Json& answer) {
        // Hidden before the verdict is given, so that whatever the callback shows is not covered.
        LoadingScreen::Hide();
        // "Result" is whether the backend objects.
        if (success && Says(answer, "Result", false))
            return onVerdict(Verdict::Accepted);
        onVerdict(success && Says(answer, "Profanity", true) ? Verdict::Profane : Verdict::Refused);
    };
    const bool isDescription = kind == Kind::ClubDescription;
    // The three flags are false, true, false for a team, false, false, true for a club, and all
    // true for a description.
    GameNimbusRequests::ApproveName(text, 1, isDescription, kind != Kind::Club, kind != Kind::Team, onAnswer);
}

} // namespace NameApproval
