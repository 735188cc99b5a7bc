#include "client/spare/TextHelpers.h"

#include "client/common/Localization.h"
#include "engine/base/Finally.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <filesystem>

REGISTER_CLASS(TextCopy);
REGISTER_CLASS(TextCustomizedShadow);
REGISTER_CLASS(FillLocalizedFormatText);
REGISTER_CLASS(SysFontInitializer);

namespace {

constexpr const char* kFontNames[] = {"Roboto-Bold",         "Roboto-Regular",  "NotoSansCJK-Bold",
                                      "NotoSansCJK-Regular", "KosugiMaru-Bold", "KosugiMaru-Regular",
                                      "NanumGothic",         "DroidSans",       "DroidSansFallback"};
constexpr std::u32string_view kTestCharacters = U"A0?…¡í랜덤₩隨機随机ランダム";

struct SystemFonts {
    bool initialized = false;
};

// Takes the characters that the font has out of the missing ones.
bool SuppliesAny(const std::string& path, std::u32string& missing)
{
    size_t supplied = 0;
    Guard([&] {
        const Ref<Font> font = CreateAsset<Font>(path);
        const Finally release([&] { font->Destroy(); });
        supplied = std::erase_if(missing, [&](char32_t character) { return font->HasCharacter(character); });
    });
    return supplied > 0;
}

} // namespace

void TextExtensions::CopyFrom(Ref<Text> dst, Ref<Text> src, bool copyText, bool copyProperties)
{
    if (!dst || !src)
        return;
    if (copyProperties)
        dst->CopyStyleFrom(*src);
    if (copyText)
        dst->SetText(src->GetText());
}

void TextCopy::OnUpdate()
{
    TextExtensions::CopyFrom(GetComponent<Text>(), sourceText, copyText, copyProperties);
}

void TextCustomizedShadow::MarkFields(Marks<TextCustomizedShadow>& marks)
{
    marks[&TextCustomizedShadow::originText].EmptyByDefault();
}

void TextCustomizedShadow::OnUpdate()
{
    TextExtensions::CopyFrom(shadowText, originText ? originText : GetComponent<Text>(), true, false);
}

void FillLocalizedFormatText::TranslateAndFormatText()
{
    const std::vector<FormatArgument> arguments(formatStrings.begin(), formatStrings.end());
    GetComponent<Text>()->SetText(FormatList(Localization::Get(inputLoc), arguments));
}

void SysFontInitializer::OnWake()
{
    if (std::exchange(Service<SystemFonts>().initialized, true))
        return;
    const std::vector<std::string> systemFontPaths = Font::SystemFiles();
    for (const std::string& path : systemFontPaths)
        Log::Info("Your system has font: " + path);
    const std::vector<std::string> chosen = ChooseFonts(systemFontPaths);

    const Ref<Font> font = Font::Default();
    Log::Warning("Default Font " + font->Name() + " is now modified!");
    for (const std::string& path : chosen)
        font->fallbacks.push_back(CreateAsset<Font>(path));
}

std::vector<std::string> SysFontInitializer::ChooseFonts(const std::vector<std::string>& systemFontPaths)
{
    std::vector<std::string> chosen;
    std::u32string missing(kTestCharacters);
    for (const std::string name : kFontNames) {
        const auto path = std::ranges::find(systemFontPaths, name,
                                            [](const std::filesystem::path& file) { return file.stem().string(); });
        if (path == systemFontPaths.end()) {
            Log::Info("Cannot find font: " + name);
        } else if (SuppliesAny(*path, missing)) {
            Log::Warning("Font: " + *path + " is included!");
            chosen.push_back(*path);
        }
    }
    if (!missing.empty())
        Log::Error("Did not find all characters");
    return chosen;
}
