#include "engine/localisation/Translations.h"

#include "engine/assets/Resources.h"
#include "engine/base/Error.h"
#include "engine/core/Engine.h"
#include "engine/device/Preferences.h"
#include "engine/localisation/TermTable.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr std::string_view kLanguagePreference = "engine.language";

TermTable BuiltInTerms()
{
    TermTable table;
    Resources::ReadEach("Terms", [&](std::string_view csv) { table.Add(TermTable::Parse(csv)); });
    return table;
}

struct TranslationState {
    TranslationState() { Use(BuiltInTerms()); }

    void Use(TermTable newTable)
    {
        table = std::move(newTable);
        column = table.ColumnOf(Preferences::GetText(kLanguagePreference)).value_or(0);
    }

    TermTable table;
    size_t column = 0;
    Event<> changed;
    std::vector<Ref<TranslatedAssetSource>> assetSources;
};

TranslationState& State()
{
    return Service<TranslationState>();
}

std::vector<std::string> OfAllLanguages(std::string TermTable::Language::* member)
{
    std::vector<std::string> texts;
    for (const TermTable::Language& language : State().table.Languages())
        texts.push_back(language.*member);
    return texts;
}

} // namespace

std::optional<std::string> Translations::Find(std::string_view term)
{
    return State().table.Find(term, State().column);
}

std::optional<std::string> Translations::FindIn(std::string_view language, std::string_view term)
{
    const std::optional<size_t> column = State().table.ColumnOf(language);
    return column ? State().table.Find(term, *column) : std::nullopt;
}

std::string Translations::Text(std::string_view term)
{
    return Find(term).value_or("");
}

void Translations::ReplaceTable(std::string_view csv)
{
    State().Use(TermTable::Parse(csv));
    State().changed.CallGuarded();
}

std::vector<std::string> Translations::Languages()
{
    return OfAllLanguages(&TermTable::Language::name);
}

std::vector<std::string> Translations::LanguageCodes()
{
    return OfAllLanguages(&TermTable::Language::code);
}

std::string Translations::CurrentLanguageCode()
{
    return State().table.Languages()[State().column].code;
}

std::string Translations::CurrentLanguage()
{
    return State().table.Languages()[State().column].name;
}

void Translations::SetCurrentLanguage(std::string_view language)
{
    const std::optional<size_t> column = State().table.ColumnOf(language);
    if (!column)
        throw LookupError("There is no language \"" + std::string(language) + "\"");
    Preferences::SetText(kLanguagePreference, language);
    if (std::exchange(State().column, *column) != *column)
        State().changed.CallGuarded();
}

Event<>& Translations::OnChanged()
{
    return State().changed;
}

Ref<Object> Translations::FindAsset(std::string_view term, const AssetKind& kind)
{
    const std::optional<std::string> name = Find(term);
    if (!name)
        return {};
    for (const Ref<TranslatedAssetSource>& source : std::vector(State().assetSources))
        if (const Ref<Object> asset = source ? source->LoadTranslated(*name, kind) : nullptr)
            return asset;
    return Resources::Load(*name, kind);
}

void Translations::AddAssetSource(Ref<TranslatedAssetSource> source)
{
    if (std::ranges::count(State().assetSources, source) == 0)
        State().assetSources.push_back(source);
}

void Translations::RemoveAssetSource(Ref<TranslatedAssetSource> source)
{
    std::erase(State().assetSources, source);
}

} // namespace engine
