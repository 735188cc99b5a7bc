/*
 * Writes a folder as one block of bytes and splits such a block again. No offsets are stored, so
 * both directions depend on the header listing the files in the order of their bytes.
 */
#include "engine/assets/BundlePack.h"

#include "engine/assets/FileIndex.h"
#include "engine/base/Files.h"
#include "engine/data/Json.h"

namespace engine {

Bytes BundlePack::Pack(const std::filesystem::path& folder)
{
    const FileIndex index = FileIndex::OfFolder(folder);
    Json::Object sizes;
    Bytes pack;
    for (const std::string& path : index.Paths()) {
        const Bytes file = Files::ReadBytes(folder / path);
        sizes.emplace_back(path, file.size());
        pack.insert(pack.end(), file.begin(), file.end());
    }
    // The header has to stay on one line, because Unpack cuts at the first line break.
    const std::string header = Json(std::move(sizes)).ToText() + "\n";
    pack.insert(pack.begin(), header.begin(), header.end());
    return pack;
}

OrderedMap<std::string, Bytes> BundlePack::Unpack(ByteView pack)
{
    const size_t headerEnd = AsText(pack).find('\n');
    if (headerEnd == std::string_view::npos)
        throw FormatError("The bundle has no list of files");
    const Json sizes = Json::Parse(AsText(pack.first(headerEnd)));
    ByteView rest = pack.subspan(headerEnd + 1);

    OrderedMap<std::string, Bytes> files;
    for (const auto& [path, listedSize] : sizes.Members()) {
        const int64_t size = listedSize.AsInteger();
        // Checked before the copy. With 10 bytes left, sizes 6 and 5 fail at the second: 4 remain
        // and 5 are wanted.
        if (size < 0 || size > std::ssize(rest))
            throw FormatError("The bundle ends inside \"" + path + "\"");
        files.Add(path, Bytes(rest.begin(), rest.begin() + size));
        rest = rest.subspan(size);
    }
    if (!rest.empty())
        throw FormatError("The bundle is longer than its files");
    return files;
}

} // namespace engine
