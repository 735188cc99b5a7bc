#pragma once

#include "engine/controls/Control.h"
#include "engine/core/ControlEvent.h"

#include <boost/describe/enum.hpp>

#include <string>
#include <string_view>

namespace engine {

class Text;

// The two kinds of numbers may start with a minus sign, and a decimal may have one point.
BOOST_DEFINE_ENUM_CLASS(InputContent, Free, Integer, Decimal)

// A field that the player types into. Its label shows the text as it is, tags and all.
class TextInput : public Control, public FocusHandler {
public:
    const std::string& GetText() const { return m_text; }
    // Keeps what could have been typed. A change raises onValueChanged.
    void SetText(std::string_view);
    void SetTextQuietly(std::string_view);

    // Begins an edit, as a press does.
    void Focus();

    void OnPointerClick(const PointerEvent&) override { Focus(); }
    void OnSelected() override { BeginEdit(); }
    void OnKeystroke(const Keystroke&) override;
    void OnDeselected() override { EndEdit(); }

    // Both count from the next change. The limit is in characters; 0 is none.
    int characterLimit = 0;
    InputContent content = InputContent::Free;

    ControlEvent<const std::string&> onValueChanged;
    // Once for each edit: on Enter or Escape, or when the field loses the selection or is hidden.
    ControlEvent<const std::string&> onEndEdit;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void BeginEdit();
    void EndEdit();
    void PressKey(Key, std::u32string& characters);
    void Insert(std::string_view typed, std::u32string& characters);
    bool Accepts(char32_t, std::u32string_view characters) const;
    void Show();
    void ShowCaret();

    std::string m_text;
    std::string m_textBefore;
    Ref<Text> m_label;
    // Enabled while the text is empty.
    Ref<Graphic> m_placeholder;

    bool m_editing = false;
    // The number of characters before it.
    size_t m_caret = 0;
    Ref<Graphic> m_caretGraphic;

    BOOST_DESCRIBE_CLASS(TextInput, (Control), (characterLimit, content, onValueChanged, onEndEdit, Focus), (),
                         (m_text, m_label, m_placeholder))
};

} // namespace engine
