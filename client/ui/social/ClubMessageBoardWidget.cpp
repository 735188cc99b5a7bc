#include "client/ui/social/ClubMessageBoardWidget.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ClubMessageBoardWidget);
