#pragma once

#include "engine/core/Engine.h"

#include <string>
#include <vector>

namespace engine {

// What the game may ask about the machine. The values are fixed, so that rules which match them choose alike
// everywhere; a test changes them to be another device.
struct Device {
    struct Graphics {
        std::string name = "Plain renderer";
        std::string vendor = "Generic";
        std::string version = "1.0";
        std::string type = "Software";
        int id = 0;
        int vendorId = 0;
        bool multiThreaded = false;
        int shaderLevel = 50;
        int memoryInMegabytes = 2048;
        std::vector<std::string> textureFormats = {"RGB24", "RGBA32"};
    };

    static Device& Current() { return Service<Device>(); }
    // 32 hex digits, made on first use and kept in the data folder. A run with a seed makes the same one every time.
    static const std::string& UniqueId();

    std::string name = "Linux desktop";
    std::string model = "PC";
    std::string buildName = "linux";
    int memoryInMegabytes = 8192;
    Graphics graphics;
};

} // namespace engine
