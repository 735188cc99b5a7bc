/*
 * Loads four kinds of file through one function that keeps their bytes as they are; a byte order
 * mark is dropped only when Text() is asked.
 */
#include "engine/assets/TextAsset.h"

#include "engine/assets/AssetFormat.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

namespace engine {

REGISTER_CLASS(TextAsset);

namespace {

void LoadText(const AssetFile& file)
{
    const Ref<TextAsset> asset = CreateAsset<TextAsset>();
    asset->content = AsText(file.bytes);
    file.contents.push_back(asset);
}

const AssetFormat kTextFormats[] = {
    {".bytes", &LoadText}, {".txt", &LoadText}, {".csv", &LoadText}, {".json", &LoadText}};

} // namespace

std::string_view TextAsset::Text() const
{
    // A view into content, so it must not outlive the asset or a change of content.
    return WithoutByteOrderMark(content);
}

} // namespace engine
