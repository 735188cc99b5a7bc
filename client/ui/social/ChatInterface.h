#pragma once

#include "client/Prelude.h"

// Between the club's chat and its screens. So far only the backend's switch reaches it.
class ChatInterface {
public:
    static void SetIsChatEnabled(bool);
    // Asked in every frame. No message arrives yet.
    static int UnreadMessagesCount() { return 0; }
};
