/*
 * Registers the class; its behaviour is inline in the header.
 */
#include "client/services/logins/GameCenterManager.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(GameCenterManager);
