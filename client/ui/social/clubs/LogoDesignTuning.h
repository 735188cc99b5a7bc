#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"
#include "engine/math/Color.h"

// Tuning::logoDesign(): the symbols, shapes and colours that emblems are made of. An unknown id throws a LookupError.
class LogoDesignTuning : public Asset {
public:
    struct SerializableIconData {
        std::string Id;
        // A sprite. What is white in it takes the symbol's or the shape's colour, what is black the outline's.
        // Lines of ink stay as they are.
        std::string icon;

        BOOST_DESCRIBE_CLASS(SerializableIconData, (), (Id, icon), (), ())
    };

    void OnLoaded() override;

    bool Has(const std::string& foregroundId, const std::string& backgroundId) const;
    int GetForegroundIndexById(const std::string& iconId) const { return m_ForegroundById.At(iconId); }
    int GetBackgroundIndexById(const std::string& iconId) const { return m_BackgroundById.At(iconId); }
    const std::string& GetForegroundIconNameById(const std::string& iconId) const;
    const std::string& GetBackgroundIconNameById(const std::string& iconId) const;

    std::vector<SerializableIconData> LogoForegroundImages;
    std::vector<SerializableIconData> LogoBackgroundImages;
    std::vector<Color> ColorOptions;

private:
    vtDictionary<std::string, int> m_ForegroundById;
    vtDictionary<std::string, int> m_BackgroundById;

    BOOST_DESCRIBE_CLASS(LogoDesignTuning, (Asset), (LogoForegroundImages, LogoBackgroundImages, ColorOptions), (), ())
};
