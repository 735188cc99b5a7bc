#pragma once

#include "engine/core/Component.h"

#include <string>
#include <string_view>

namespace engine {

// Keeps the text on its object at the translation of a term; a term that has none shows as it is. What code writes into
// the text stays until the term, the language or the table changes. A hidden text catches up when it is shown.
class Localiser : public Component {
public:
    static constexpr auto kMainField = "term";

    const std::string& Term() const { return m_term; }
    // Writes at once, also the same term again and also while hidden. The empty term leaves the text alone.
    void SetTerm(std::string_view);

    // After every writing, and at those times also without a term: the moment to write a formatted text again.
    Event<> onLocalised;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string Translation() const;
    void Localise();

    std::string m_term;

    // As of the last writing.
    std::string m_language;
    std::string m_translation;

    BOOST_DESCRIBE_CLASS(Localiser, (Component), (), (), (m_term))
};

} // namespace engine
