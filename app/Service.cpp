#include "app/Service.h"

#include "platform/match_service/MatchService.h"

#include <cstdlib>
#include <iostream>

namespace app {

using platform::SocketAddress;

namespace {

constexpr uint16_t kUsualPort = 7350;

void Print(const std::string& line)
{
    std::cout << line << std::endl;
}

void SetVariable(const char* name, bool isSet, const std::string& value)
{
    isSet ? setenv(name, value.c_str(), true) : unsetenv(name);
}

} // namespace

void Serve(const Options& options)
{
    const std::string& address = options.serve.value();
    platform::MatchService service(
        address.empty() ? SocketAddress::Loopback(kUsualPort) : SocketAddress::Parse(address), Print);
    Print("The match service waits at " + service.Address().ToString());
    service.RunUntil([&](engine::TimeSpan now) { return options.seconds && now.TotalSeconds() >= *options.seconds; });
}

void NameService(const Options& options)
{
    const bool isNamed = !options.service.empty();
    const SocketAddress address = isNamed ? SocketAddress::Parse(options.service) : SocketAddress();
    SetVariable("DIAMOND_RALLY_SERVICE_ADDRESS", isNamed, address.Host());
    SetVariable("DIAMOND_RALLY_SERVICE_PORT", isNamed, std::to_string(address.port));
    SetVariable("DIAMOND_RALLY_SERVICE_PACED", options.headless, "1");
}

} // namespace app
