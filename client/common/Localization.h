#pragma once

#include "client/Prelude.h"
#include "engine/localisation/Translations.h"

#include <optional>
#include <string>

// The look-up for terms that must exist: a missing one is an error in the log. Translations::Find is the quiet one.
namespace Localization {

std::optional<std::string> TryGet(std::string_view term);
// Without a text, the default or else the term itself.
std::string Get(std::string_view term, std::optional<std::string_view> defaultValue = {});

} // namespace Localization

namespace LocalizationUtility {

// "1st", "12th".
std::string GetPositionText(int64_t position);

// The asset that the term's text names. Empty when there is no such term or asset.
template<class T>
Ref<T> GetObjectTranslation(std::string_view term)
{
    return Translations::FindAsset<T>(term);
}

} // namespace LocalizationUtility
