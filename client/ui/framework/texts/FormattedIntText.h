#pragma once

#include "client/ui/framework/texts/NumericText.h"

// In all of these an empty format is the usual one. `onLocalize` is called when the language has changed, for a
// localised format to be given anew; it needs a Localiser on the text's object.
class FormattedIntText : public NumericText {
public:
    // "{0}"
    void SetFormat(std::string_view formatString, int64_t value0, Callback<> onLocalize = {});

protected:
    void SetValues(std::string_view format, std::initializer_list<int64_t> values, Callback<> onLocalize);

private:
    void RepeatLastCall() override { Show(m_formatString, m_values); }

    std::string m_formatString;
    std::vector<std::string> m_values;

    BOOST_DESCRIBE_CLASS(FormattedIntText, (NumericText), (), (), ())
};

class FormattedIntIntText : public FormattedIntText {
public:
    // "{0} {1}"
    void SetFormat(std::string_view formatString, int64_t value0, int64_t value1, Callback<> onLocalize = {});

    BOOST_DESCRIBE_CLASS(FormattedIntIntText, (FormattedIntText), (), (), ())
};

class ProgressText : public FormattedIntIntText {
public:
    // "{0}/{1}". A negative number, or more than the maximum, is logged as an error and changes nothing.
    void SetProgress(int64_t current, int64_t max, bool spaceOnBothSideOfThePartialSymbol = false,
                     std::string_view formatString = {}, bool ignoreValidation = false, Callback<> onLocalize = {});

    BOOST_DESCRIBE_CLASS(ProgressText, (FormattedIntIntText), (), (), ())
};
