#pragma once

#include "engine/assets/AssetKind.h"
#include "engine/base/Event.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Somewhere besides the resources where translated assets can come from.
class TranslatedAssetSource {
public:
    // Empty leaves it to the next source.
    virtual Ref<Object> LoadTranslated(const std::string& name, const AssetKind&) = 0;

protected:
    ~TranslatedAssetSource() = default;
};

// The texts of the game in every language. A table is CSV with the terms in its first column and one column for each
// language, headed by its name and code:
//
//     Key,English [en],Chinese (Simplified ) [zh-CN]
//     PLAY,Play,开始
//
// Until it is replaced, the table is made of every "Terms.csv" of the resources: each area has its own. They list every
// language, because the language decides which bundles are loaded.
namespace Translations {

// None for an unknown term and for an empty cell; never an error.
std::optional<std::string> Find(std::string_view term);
std::optional<std::string> FindIn(std::string_view language, std::string_view term);
// Empty in place of none.
std::string Text(std::string_view term);

// Replaces all terms and languages. A faulty table throws FormatError and leaves the old one.
void ReplaceTable(std::string_view csv);

// The names, in the order of the columns.
std::vector<std::string> Languages();
// These are in lower case.
std::vector<std::string> LanguageCodes();
std::string CurrentLanguageCode();
// The chosen one while the table has it, else the first.
std::string CurrentLanguage();
// By exact name; it is remembered for later runs. Throws LookupError for an unknown one.
void SetCurrentLanguage(std::string_view);

// Raised when texts may have become different: another language, or another table.
Event<>& OnChanged();

// The asset that the term's text names: from the sources in the order added, else from the resources.
Ref<Object> FindAsset(std::string_view term, const AssetKind&);

template<class T>
Ref<T> FindAsset(std::string_view term)
{
    return FindAsset(term, AssetKind::Of<T>()).template As<T>();
}

// Adding one twice does nothing.
void AddAssetSource(Ref<TranslatedAssetSource>);
void RemoveAssetSource(Ref<TranslatedAssetSource>);

} // namespace Translations

} // namespace engine
