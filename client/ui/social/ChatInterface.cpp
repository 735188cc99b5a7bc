#include "client/ui/social/ChatInterface.h"

#include "client/common/NotYetBuilt.h"

void ChatInterface::SetIsChatEnabled(bool)
{
    NotYetBuilt("ChatInterface.IsChatEnabled");
}

int ChatInterface::UnreadMessagesCount()
{
    // Once, since it is asked in every frame.
    [[maybe_unused]] static const bool s_isTold = (NotYetBuilt("ChatInterface.UnreadMessagesCount"), true);
    return 0;
}
