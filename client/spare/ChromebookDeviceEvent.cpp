/*
 * Each of the two life cycle moments asks IsArc for itself and then runs its own event.
 */
#include "client/spare/ChromebookDeviceEvent.h"

#include "client/services/AndroidUtils.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(ChromebookDeviceEvent);

void ChromebookDeviceEvent::OnWake()
{
    if (AndroidUtils::IsArc())
        WakeActions();
}

void ChromebookDeviceEvent::OnStart()
{
    if (AndroidUtils::IsArc())
        StartActions();
}
