#include "engine/device/Device.h"

#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"

namespace engine {

namespace {

std::string NewId()
{
    const std::optional<int32_t> seed = Engine::Current().Settings().seed;
    return Crypto::ToHex(seed ? Crypto::Md5(AsBytes(std::to_string(*seed))) : Crypto::RandomBytes(16));
}

struct StoredId {
    StoredId()
    {
        const Files::Path file = Folders::EngineFile("device-id");
        if (Files::Exists(file))
            text = Trim(Files::ReadText(file));
        if (text.empty())
            Files::WriteText(file, text = NewId());
    }

    std::string text;
};

} // namespace

const std::string& Device::UniqueId()
{
    return Service<StoredId>().text;
}

} // namespace engine
