#include "client/ui/social/ClubLogoWidget.h"

#include "client/common/NotYetBuilt.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ClubLogoWidget);

void ClubLogoWidget::Setup(const GameServer::ClubStateData&)
{
    NotYetBuilt("ClubLogoWidget.Setup");
}
