/*
 * Turns whole numbers into strings, picks the usual format when none is given, and keeps both so
 * that RepeatLastCall can show them again after a change of language.
 */
#include "client/ui/framework/texts/FormattedIntText.h"

#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(FormattedIntText);
REGISTER_CLASS(FormattedIntIntText);
REGISTER_CLASS(ProgressText);

void FormattedIntText::SetFormat(std::string_view formatString, int64_t value0, Callback<> onLocalize)
{
    SetValues(formatString.empty() ? "{0}" : formatString, {value0}, onLocalize);
}

void FormattedIntText::SetValues(std::string_view format, std::initializer_list<int64_t> values, Callback<> onLocalize)
{
    // Replaced on every call, so a call without a callback drops the earlier one.
    m_onLocalize = onLocalize;
    m_formatString = format;
    m_values.clear();
    for (const int64_t value : values)
        m_values.push_back(std::to_string(value));
    RepeatLastCall();
}

void FormattedIntIntText::SetFormat(std::string_view formatString, int64_t value0, int64_t value1,
                                    Callback<> onLocalize)
{
    SetValues(formatString.empty() ? "{0} {1}" : formatString, {value0, value1}, onLocalize);
}

void ProgressText::SetProgress(int64_t current, int64_t max, bool spaceOnBothSideOfThePartialSymbol,
                               std::string_view formatString, bool ignoreValidation, Callback<> onLocalize)
{
    // 0 of 5 and 5 of 5 pass, while 6 of 5 is refused before anything is stored, so the earlier
    // text stays. With ignoreValidation it shows as "6/5".
    if (!ignoreValidation && (current < 0 || current > max))
        return Log::Error("Not a valid progress value pairs", this);
    const std::string_view usual = spaceOnBothSideOfThePartialSymbol ? "{0} / {1}" : "{0}/{1}";
    SetFormat(formatString.empty() ? usual : formatString, current, max, onLocalize);
}
