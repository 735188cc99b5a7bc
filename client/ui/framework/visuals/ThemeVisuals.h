#pragma once

#include "client/ui/framework/visuals/RowIndex.h"
#include "engine/base/Enum.h"
#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}

// Looks that come and go. There is one asset for each visual key, and it is named after that key.

// Tuning::GetInterfaceThemeVisualTuning(key): what a theme puts in the place of the menus' pictures and pieces.
class InterfaceThemeVisualTuning : public Asset {
public:
    enum class ThemeType { Sprite, Template, LocalizedSprite };
    BOOST_DESCRIBE_NESTED_ENUM(ThemeType, Sprite, Template, LocalizedSprite)

    struct ThemedElement {
        std::string Category;
        ThemeType themeType = ThemeType::Sprite;
        // The name of the sprite or of the template, or the term whose text names the sprite.
        std::string asset;

        BOOST_DESCRIBE_CLASS(ThemedElement, (), (Category, themeType, asset), (), ())
    };

    void OnLoaded() override;

    // Both are empty for a category that the theme leaves alone, or fills with the other kind of thing.
    std::string GetSpriteForCategory(const std::string& category) const;
    Ref<SceneObject> GetTemplateForCategory(const std::string& category) const;

    std::vector<ThemedElement> ThemedElements;

private:
    RowIndex<ThemedElement> m_byCategory;

    BOOST_DESCRIBE_CLASS(InterfaceThemeVisualTuning, (Asset), (ThemedElements), (), ())
};

// Tuning::GetSeasonPassVisualTuning(key): the names of four sprites, and a term.
class SeasonPassVisualTuning : public Asset {
public:
    std::string EventBanner;
    std::string EventBorders;
    std::string EventBackground;
    std::string MascotImage;
    std::string NameLoc;

private:
    BOOST_DESCRIBE_CLASS(SeasonPassVisualTuning, (Asset),
                         (EventBanner, EventBorders, EventBackground, MascotImage, NameLoc), (), ())
};
