#pragma once

#include "client/Prelude.h"
#include "engine/device/Application.h"

#include <memory>
#include <string>
#include <vector>

// Takes the browser's place, and lists what the game asks it to open from now on.
inline const std::vector<std::string>& OpenedAddresses()
{
    struct Browser : Host {
        void OpenAddress(const std::string& address) override { opened.push_back(address); }
        std::vector<std::string> opened;
    };
    auto host = std::make_unique<Browser>();
    const Browser& browser = *host;
    Application::SetHost(std::move(host));
    return browser.opened;
}
