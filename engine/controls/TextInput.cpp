#include "engine/controls/TextInput.h"

#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Markup.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

#include <algorithm>
#include <utility>

namespace engine {

REGISTER_CLASS(TextInput);

namespace {

constexpr float kCaretWidth = 3;

// Of no width: behind the character before the caret, or at the start of the text.
Rect CaretPlace(const Text& label, size_t caret)
{
    const TextLayout layout = label.GetText().empty() ? label.LayoutOf(" ") : label.GetLayout();
    if (layout.characters.empty())
        return {};
    const Rect& cell = layout.characters[Clamp<size_t>(caret, 1, layout.characters.size()) - 1].cell;
    return {{caret == 0 ? cell.min.x : cell.Max().x, cell.min.y}, {0, cell.size.y}};
}

} // namespace

void TextInput::SetText(std::string_view text)
{
    const std::string old = m_text;
    SetTextQuietly(text);
    if (m_text != old)
        onValueChanged(std::string(m_text));
}

void TextInput::SetTextQuietly(std::string_view text)
{
    std::u32string characters;
    m_caret = 0;
    Insert(text, characters);
    m_text = FromCodePoints(characters);
    Show();
}

void TextInput::Focus()
{
    if (!CanBeUsed())
        return;
    Select();
    BeginEdit();
}

void TextInput::BeginEdit()
{
    if (!CanBeUsed() || std::exchange(m_editing, true))
        return;
    m_textBefore = m_text;
    m_caret = ToCodePoints(m_text).size();
    ShowCaret();
}

void TextInput::EndEdit()
{
    if (!std::exchange(m_editing, false))
        return;
    ShowCaret();
    // A copy, because the first handler usually empties the field.
    if (!IsBeingDestroyed())
        onEndEdit(std::string(m_text));
}

void TextInput::OnKeystroke(const Keystroke& keystroke)
{
    if (!m_editing)
        return;
    if (keystroke == Keystroke(Key::Enter))
        return EndEdit();
    // The press is taken, so that it does not also close the screen.
    if (keystroke == Keystroke(Key::Escape) && Input::TakePress(Key::Escape)) {
        SetText(m_textBefore);
        return EndEdit();
    }

    std::u32string characters = ToCodePoints(m_text);
    if (const Key* key = std::get_if<Key>(&keystroke))
        PressKey(*key, characters);
    else
        Insert(std::get<std::string>(keystroke), characters);

    const std::string old = std::exchange(m_text, FromCodePoints(characters));
    Show();
    if (m_text != old)
        onValueChanged(std::string(m_text));
}

void TextInput::PressKey(Key key, std::u32string& characters)
{
    if (key == Key::Backspace && m_caret > 0)
        characters.erase(--m_caret, 1);
    else if (key == Key::Delete)
        characters.erase(m_caret, 1);
    else if (key == Key::Left && m_caret > 0)
        --m_caret;
    else if (key == Key::Right && m_caret < characters.size())
        ++m_caret;
    else if (key == Key::Home)
        m_caret = 0;
    else if (key == Key::End)
        m_caret = characters.size();
}

void TextInput::Insert(std::string_view typed, std::u32string& characters)
{
    for (char32_t character : ToCodePoints(typed)) {
        // The field has one line. What is pasted may have more, whose words must not run together.
        if (character == U'\n' || character == U'\t')
            character = U' ';
        if (Accepts(character, characters))
            characters.insert(m_caret++, 1, character);
    }
}

bool TextInput::Accepts(char32_t character, std::u32string_view characters) const
{
    if (characterLimit > 0 && std::ssize(characters) >= characterLimit)
        return false;
    if (content == InputContent::Free)
        return character >= U' ' && IsDrawable(character);
    if (m_caret == 0 && characters.starts_with(U'-'))
        return false;
    if (character == U'-')
        return m_caret == 0;
    if (character == U'.')
        return content == InputContent::Decimal && characters.find(U'.') == characters.npos;
    return character >= U'0' && character <= U'9';
}

void TextInput::Show()
{
    if (m_label)
        m_label->SetText(m_label->Style().markup ? EscapeMarkup(m_text) : m_text);
    if (m_placeholder)
        m_placeholder->SetEnabled(m_text.empty());
    ShowCaret();
}

void TextInput::ShowCaret()
{
    if (!m_editing || !m_label) {
        if (const Ref<Graphic> caret = std::exchange(m_caretGraphic, nullptr))
            caret->Owner()->Destroy();
        return;
    }
    if (!m_caretGraphic)
        m_caretGraphic = SceneObject::Create("Caret", m_label->Owner(), TransformKind::Rect)->AddComponent<Graphic>();
    m_caretGraphic->SetColor(m_label->GetColor());

    // The placeholder lies where the text will, and the caret clear before it.
    const Ref<Text> hint = m_text.empty() ? m_placeholder.As<Text>() : nullptr;
    const Rect place = CaretPlace(hint ? *hint : *m_label, m_caret);
    const Vector2 origin = m_label->GetRectTransform()->Pivot();
    m_caretGraphic->GetRectTransform()->SetValues(
        {origin, origin, {hint ? 2.5f : 0.5f, 0}, place.min, {kCaretWidth, place.size.y}});
}

void TextInput::OnEnable()
{
    Control::OnEnable();
    Show();
}

void TextInput::OnDisable()
{
    Control::OnDisable();
    EndEdit();
}

} // namespace engine
