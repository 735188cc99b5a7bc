#include "engine/device/Folders.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"

namespace engine {

namespace {

using Files::Path;

Path Configured(const std::string& folder, std::string_view purpose)
{
    if (folder.empty())
        throw FileError(Format("The engine was started without a {0} folder", purpose));
    return std::filesystem::absolute(folder);
}

Path DataFolder()
{
    return Configured(Engine::Current().Settings().dataFolder, "data");
}

Path Writable(const Path& name)
{
    const Path folder = DataFolder() / name;
    Files::CreateFolder(folder);
    return folder;
}

} // namespace

Path Folders::Packaged()
{
    return Configured(Engine::Current().Settings().contentFolder, "content");
}

Path Folders::Streaming()
{
    return Packaged().parent_path() / "streaming";
}

Path Folders::Persistent()
{
    return Writable("persistent");
}

Path Folders::Cache()
{
    return Writable("cache");
}

Path Folders::Private()
{
    return Writable("private");
}

void Folders::Delete(const Path& folder)
{
    for (const Path& own : {Persistent(), Cache(), Private()})
        if (Files::IsWithin(folder, own))
            return Files::DeleteFolder(folder, own);
    throw FileError(Format("Will not delete '{0}': it is outside the game's folders", folder.string()));
}

Path Folders::EngineFile(const Path& name)
{
    return DataFolder() / name;
}

} // namespace engine
