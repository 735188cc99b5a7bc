#include "engine/text/Localiser.h"

#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"
#include "engine/text/Text.h"

namespace engine {

REGISTER_CLASS(Localiser);

void Localiser::SetTerm(std::string_view term)
{
    m_term = term;
    Localise();
}

void Localiser::OnEnable()
{
    Translations::OnChanged().Add(this, &Localiser::Localise);
    if (m_language != Translations::CurrentLanguage() || m_translation != Translation())
        Localise();
}

void Localiser::OnDisable()
{
    Translations::OnChanged().Remove(this, &Localiser::Localise);
}

std::string Localiser::Translation() const
{
    return Translations::Find(m_term).value_or(m_term);
}

void Localiser::Localise()
{
    m_language = Translations::CurrentLanguage();
    m_translation = Translation();
    if (const Ref<Text> text = GetComponent<Text>(); text && !m_term.empty())
        text->SetText(m_translation);
    onLocalised.CallGuarded();
}

} // namespace engine
