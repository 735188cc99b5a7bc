#include "client/common/FileUtil.h"

#include "engine/base/Files.h"
#include "engine/base/Strings.h"
#include "engine/device/Folders.h"
#include "engine/device/WebRequest.h"

namespace FileUtil {

std::string GetPrefsDir()
{
    return std::filesystem::canonical(Folders::Private());
}

bool IsAddress(std::string_view location)
{
    return ContainsText(location, "://");
}

std::optional<std::string> LoadText(const std::string& pathOrAddress)
{
    if (!IsAddress(pathOrAddress))
        return Files::Exists(pathOrAddress) ? std::optional(Files::ReadText(pathOrAddress)) : std::nullopt;

    WebRequest request(pathOrAddress);
    request.Finish();
    return request.Succeeded() ? std::optional(request.Text()) : std::nullopt;
}

std::optional<std::string> LoadStreamingAssetsText(std::string_view filename)
{
    return LoadText(Folders::Streaming() / filename);
}

} // namespace FileUtil
