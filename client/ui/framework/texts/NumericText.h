#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/text/Text.h"

#include <span>

class vtText : public Text {
    BOOST_DESCRIBE_CLASS(vtText, (Text), (), (), ())
};

// A text whose numbers change often. It is laid out once for each shape, which is the text with an 8 for every digit
// of its values; from then on a change only swaps glyphs, each centred where the 8 stood. So a countdown costs no
// layout and does not jitter. GetText answers what shows, as of any text.
class NumericText : public vtText {
public:
    // An ordinary text, until the next value.
    void SetText(std::string_view) override;
    void ClearNumericValue();
    // Forgets the shapes, and with `setNew` shows the last value anew.
    void Refresh(bool setNew);

    SizeWish Wish(Axis) const override;
    void MarkLayout() override;

protected:
    // The values take the places of "{0}" and "{1}".
    void Show(std::string_view format, std::span<const std::string> values);
    virtual void RepeatLastCall() = 0;

    void BuildMesh(VertexList&) override;
    void OnWake() override;

    // When the localiser on its object has written, this is called in place of repeating the last call.
    Callback<> m_onLocalize;

private:
    // A byte of the text, and the byte of the joined values that it shows.
    struct Slot {
        size_t inText;
        size_t inValues;
    };

    struct Placed {
        Rect box;
        float pixelsPerUnit;
        TextLayout text;
        // 0 to 9, at the size at which the text shows.
        TextLayout digits;
    };

    struct Shape {
        std::string text;
        std::vector<Slot> slots;
        TextStyle style;
        std::optional<ShapedText> shaped;
        std::optional<Placed> placed;
    };

    static Shape MakeShape(std::string_view format, std::span<const std::string> values);
    const ShapedText& Shaped() const;
    const Placed& Place() const;
    void OnLocalised();

    std::string m_format;
    mutable vtDictionary<std::string, Shape> m_shapes;
    // Of the value that shows.
    std::optional<std::string> m_key;
    bool m_isSwappingDigits = false;

    BOOST_DESCRIBE_CLASS(NumericText, (vtText), (), (), ())
};
