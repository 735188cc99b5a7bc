#pragma once

#include "client/Prelude.h"

// Between the club's chat and its screens. So far only the backend's switch reaches it.
class ChatInterface {
public:
    static void SetIsChatEnabled(bool);
    static int UnreadMessagesCount();
};
