#include "client/ui/social/ChatInterface.h"

#include "client/common/NotYetBuilt.h"

void ChatInterface::SetIsChatEnabled(bool)
{
    NotYetBuilt("ChatInterface.IsChatEnabled");
}
