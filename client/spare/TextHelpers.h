#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <string>
#include <vector>

namespace engine {
class Text;
}

namespace TextExtensions {

// Does nothing when either is missing.
void CopyFrom(Ref<Text> dst, Ref<Text> src, bool copyText, bool copyProperties);

} // namespace TextExtensions

// Keeps the text on its object like another one.
class TextCopy : public Component {
public:
    bool copyText = true;
    bool copyProperties = false;
    Ref<Text> sourceText;

private:
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(TextCopy, (Component), (copyText, copyProperties, sourceText), (), ())
};

class TextCustomizedShadow : public Component {
public:
    static void MarkFields(Marks<TextCustomizedShadow>&);

    Ref<Text> shadowText;
    // Its own when left out.
    Ref<Text> originText;

private:
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(TextCustomizedShadow, (Component), (shadowText, originText), (), ())
};

// Writes a term with fixed arguments into the text on its object.
class FillLocalizedFormatText : public Component {
public:
    void TranslateAndFormatText();

    std::string inputLoc;
    std::vector<std::string> formatStrings;

private:
    void OnStart() override { TranslateAndFormatText(); }

    BOOST_DESCRIBE_CLASS(FillLocalizedFormatText, (Component), (inputLoc, formatStrings, TranslateAndFormatText), (),
                         ())
};

// Once in a run, gives the default font those fonts of a phone's system that have the scripts of the game's languages.
// Where they are not installed it logs an error, so it belongs in no scene that a desktop loads.
class SysFontInitializer : public Component {
public:
    // Those of the known fonts that each add a test character, in the order of preference.
    static std::vector<std::string> ChooseFonts(const std::vector<std::string>& systemFontPaths);

private:
    void OnWake() override;

    BOOST_DESCRIBE_CLASS(SysFontInitializer, (Component), (), (), ())
};
