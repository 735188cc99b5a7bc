#include "client/ui/crates/PerksInfoWidget.h"

#include "engine/core/RegisterClass.h"

REGISTER_CLASS(PerksInfoWidget);
