/*
 * Reads the build name of the current device and tells from it whether phone apps run there on a
 * desktop.
 */
#include "client/services/AndroidUtils.h"

#include "engine/device/Device.h"

std::string AndroidUtils::GetAndroidDeviceBuild()
{
    return Device::Current().buildName;
}

// ".+_cheets" or "cheets_.+", anywhere in the name.
bool AndroidUtils::IsArc()
{
    const std::string_view name = Device::Current().buildName;
    // Starting at 1 and cutting the last character demand a further character: "x_cheets" and
    // "cheets_x" match, "_cheets" and "cheets_" do not. An empty name gives false.
    return name.find("_cheets", 1) != name.npos || name.substr(0, name.size() - 1).find("cheets_") != name.npos;
}
