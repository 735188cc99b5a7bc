#pragma once

#include "client/Prelude.h"
#include "client/common/GenericSetting.h"

// Between the club's chat and its screens. So far only the backend's switch reaches it.
class ChatInterface {
public:
    static inline BoolSetting ProfanityFilter{"ChatProfanityFilter", true};

    static void SetIsChatEnabled(bool);
    static int UnreadMessagesCount();
};
