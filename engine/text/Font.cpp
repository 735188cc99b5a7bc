#include "engine/text/Font.h"

#include "engine/base/Files.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/StandIn.h"
#include "engine/text/Typeface.h"

#include <algorithm>

namespace engine {

REGISTER_CLASS(Font);

namespace {

constexpr const char* kDefaultFile = "DejaVuSans.ttf";
constexpr const char* kEastAsianFile = "wqy-microhei.ttc";
constexpr const char* kSystemFolders[] = {"/usr/share/fonts", "/usr/local/share/fonts"};
constexpr std::string_view kExtensions[] = {".ttf", ".ttc", ".otf"};

struct DefaultFont {
    Ref<Font> font;
};

void CollectFontFiles(const Files::Path& folder, std::vector<std::string>& files)
{
    using namespace std::filesystem;
    std::error_code missingFolder;
    for (const Files::Path& path :
         recursive_directory_iterator(folder, directory_options::skip_permission_denied, missingFolder)) {
        if (IndexOf(kExtensions, ToLower(path.extension().native())) >= 0)
            files.push_back(path);
    }
}

std::string Locate(const std::string& file)
{
    const Files::Path direct = Files::Path(Engine::Current().Settings().contentFolder) / file;
    if (Files::Exists(direct))
        return direct;
    for (const std::string& path : Font::SystemFiles()) {
        if (path.ends_with('/' + file))
            return path;
    }
    return file;
}

} // namespace

Font::Font(std::string file)
    : m_file(std::move(file))
    , m_typeface(&Typeface::Open(Locate(m_file)))
{
    SetName(Files::Path(m_file).stem());
}

Ref<Font> Font::Default()
{
    Ref<Font>& font = Service<DefaultFont>().font;
    if (!font) {
        const Ref<Font> eastAsian = CreateAsset<Font>();
        eastAsian->m_file = kEastAsianFile;
        font = CreateAsset<Font>(kDefaultFile);
        font->fallbacks = {eastAsian};
    }
    return font;
}

std::vector<std::string> Font::SystemFiles()
{
    std::vector<std::string> files;
    for (const char* folder : kSystemFolders)
        CollectFontFiles(folder, files);
    std::ranges::sort(files);
    return files;
}

bool Font::HasCharacter(char32_t character) const
{
    return OwnTypeface().Has(character);
}

Typeface& Font::TypefaceFor(char32_t character) const
{
    if (HasCharacter(character))
        return OwnTypeface();

    std::vector<const Font*> fonts;
    CollectWithFallbacks(fonts);
    Default()->CollectWithFallbacks(fonts);
    for (const Font* font : fonts) {
        if (font->HasCharacter(character))
            return font->OwnTypeface();
    }
    return OwnTypeface();
}

void Font::CollectWithFallbacks(std::vector<const Font*>& fonts) const
{
    if (IndexOf(fonts, this) >= 0)
        return;
    fonts.push_back(this);
    for (const Ref<Font>& fallback : fallbacks) {
        if (fallback)
            fallback->CollectWithFallbacks(fonts);
    }
}

Typeface& Font::OwnTypeface() const
{
    if (m_typeface)
        return *m_typeface;
    try {
        m_typeface = &Typeface::Open(Locate(m_file));
    } catch (const FormatError&) {
        NoteStandIn("font", m_file);
        m_typeface = &Default()->OwnTypeface();
    }
    return *m_typeface;
}

} // namespace engine
