#include "app/Service.h"

#include "engine/base/Files.h"
#include "platform/match_service/MatchService.h"

#include <csignal>
#include <cstdlib>
#include <iostream>

namespace app {

using namespace engine;
using platform::SocketAddress;

namespace {

constexpr uint16_t kUsualPort = 7350;

volatile std::sig_atomic_t s_isAskedToEnd = false;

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
    for (const int request : {SIGINT, SIGTERM, SIGHUP})
        std::signal(request, [](int) { s_isAskedToEnd = true; });
    Print("The match service waits at " + service.Address().ToString());
    service.RunUntil([&](engine::TimeSpan now) {
        return s_isAskedToEnd || (options.seconds && now.TotalSeconds() >= *options.seconds);
    });
    service.TakeLeave();
}

void NameService(const Options& options)
{
    const bool isNamed = !options.service.empty();
    const SocketAddress address = isNamed ? SocketAddress::Parse(options.service) : SocketAddress();
    const std::string edition = isNamed ? Files::ReadText(Files::ProgramFolder() / "streaming/edition") : "";
    SetVariable("DIAMOND_RALLY_SERVICE_ADDRESS", isNamed, address.Host());
    SetVariable("DIAMOND_RALLY_SERVICE_PORT", isNamed, std::to_string(address.port));
    SetVariable("DIAMOND_RALLY_SERVICE_EDITION", isNamed, edition);
    SetVariable("DIAMOND_RALLY_SERVICE_PACED", options.headless, "1");
}

} // namespace app
