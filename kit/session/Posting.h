#pragma once

#include "kit/session/Session.h"

namespace kit {

// Posts the command queue. Unless somebody reads the answer, the rewards in the queue wait for a later post.
void Post(Session&, Text reason, bool isAnswerRead, Session::Completion);

} // namespace kit
