#include "client/ui/collection/PlayerDisplayWidget.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PlayerDisplayWidget);

void PlayerDisplayWidget::OnOpen()
{
    NotYetBuilt("PlayerDisplayWidget with ProfilePicture");
}
