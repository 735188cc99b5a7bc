/*
 * Looks up terms and logs each miss, even when the caller supplies a default, and builds ordinals
 * from suffix terms chosen by the last two digits.
 */
#include "client/common/Localization.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

std::optional<std::string> Localization::TryGet(std::string_view term)
{
    std::optional<std::string> text = Translations::Find(term);
    if (!text)
        Log::Error(Format("Term {0} is not localized.", term));
    return text;
}

std::string Localization::Get(std::string_view term, std::optional<std::string_view> defaultValue)
{
    return TryGet(term).value_or(std::string(defaultValue.value_or(term)));
}

std::string LocalizationUtility::GetPositionText(int64_t position)
{
    constexpr const char* kSuffixes[] = {"POSITION_SUFFIX_ALL", "POSITION_SUFFIX_ONE", "POSITION_SUFFIX_TWO",
                                         "POSITION_SUFFIX_THREE"};
    const int64_t lastDigit = position % 10;
    const bool isTeen = position % 100 / 10 == 1;
    // 12 ends in 2 but its tens digit is 1, so it takes suffix 0, while 22 takes suffix 2. A
    // negative position has a last digit of zero or less and also takes suffix 0.
    const bool hasOwnSuffix = lastDigit >= 1 && lastDigit <= 3 && !isTeen;
    return Format(Localization::Get(kSuffixes[hasOwnSuffix ? lastDigit : 0]), position);
}
