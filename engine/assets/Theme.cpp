/*
 * Answers questions about the theme's colours and looks. The free functions pass them to one
 * LoadedTheme service, which reads the "Theme" resources when it is made and resolves colours at
 * that time, so later lookups just search two maps. Faulty or unknown entries raise errors.
 */
#include "engine/assets/Theme.h"

#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"

namespace engine {

namespace {

class LoadedTheme {
public:
    LoadedTheme()
    {
        Resources::ReadEach("Theme", [this](std::string_view text) { Read(Json::ParseAuthored(text)); });
    }

    Color ColorOf(std::string_view text) const
    {
        if (!text.starts_with('@'))
            return Color::Parse(text);
        // "@ink 25%" is cut at the blank to "@ink" and then to "ink"; without a blank the whole
        // text counts.
        const Color* color = m_colors.Find(text.substr(0, text.find(' ')).substr(1));
        if (!color)
            throw LookupError("The theme has no colour \"" + std::string(text) + "\".");
        // The share multiplies the alpha that the named colour has: 0.8 with "25%" gives 0.2.
        return color->WithAlpha(color->a * Theme::ShareIn(text));
    }

    const Json& Look(std::string_view name) const
    {
        if (const Json* look = m_looks.Find(name))
            return *look;
        throw LookupError("The theme has no look \"" + std::string(name) + "\".");
    }

private:
    // Each entry may only use those above it, so none can lead back to itself.
    void Read(const Json& theme)
    {
        for (const auto& [name, color] : theme.At("colors").Members())
            m_colors.Add(name, ColorOf(color.AsText()));
        for (const auto& [name, look] : theme.At("looks").Members()) {
            // Checked before it is added, so a look that builds on itself is reported as unknown.
            CheckLook(name, look);
            m_looks.Add(name, look);
        }
    }

    void CheckLook(const std::string& name, const Json& look) const
    {
        for (const auto& [key, value] : look.Members()) {
            if (key == "id" || key == "name" || key == "template" || key == "children" || key.starts_with('#'))
                throw FormatError("The look \"" + name + "\" cannot have \"" + key + "\": that takes a template.");
            if (key == "look")
                for (const std::string& base : Split(value.AsText(), " "))
                    Look(base);
        }
    }

    OrderedMap<std::string, Color> m_colors;
    OrderedMap<std::string, Json> m_looks;
};

} // namespace

Color Theme::ColorOf(std::string_view text)
{
    return Service<LoadedTheme>().ColorOf(text);
}

float Theme::ShareIn(std::string_view color)
{
    const size_t blank = color.find(' ');
    if (blank == color.npos)
        return 1;
    // For "sun 40%" this is "40%", which loses its sign below and becomes 40 / 100 = 0.4.
    std::string_view percentage = color.substr(blank + 1);
    if (!percentage.ends_with('%'))
        throw FormatError("\"" + std::string(percentage) + "\" is no percentage.");
    percentage.remove_suffix(1);
    return ParseNumber<float>(percentage) / 100;
}

const Json& Theme::Look(std::string_view name)
{
    return Service<LoadedTheme>().Look(name);
}

} // namespace engine
