#pragma once

#include "client/common/TimeSpanExtensions.h"
#include "client/ui/framework/TimerFormat.h"
#include "client/ui/framework/texts/NumericText.h"

// As it stands it gives "2d 5h", since no timer has room for more.
struct TimerOptions {
    // A pattern of TimeSpan::ToString, in place of the delegate.
    std::string formatStringForTimeSpan;
    TimerFormat::PrettyFormatDelegate prettyFormatDelegate = TimeSpanExtensions::PrettyFormatDelegate;
    // The number of units, if it is 1 or 2.
    int precision = 2;
    bool zeroPad = false;
    // Its "{0}" stands for the time.
    std::string formatStringForFinalResult;
    // Called when the language has changed, if the text's object has a Localiser.
    Callback<> onLocalize;
};

//     timer->SetTime(left, {.formatStringForFinalResult = Localization::Get("EVENT_ENDS_IN_TEXT")});
class TimerText : public NumericText {
public:
    // A negative span is logged as an error and changes nothing.
    void SetTime(TimeSpan, const TimerOptions& = {});

private:
    void RepeatLastCall() override;

    TimeSpan m_timeSpan;
    TimerOptions m_options;

    BOOST_DESCRIBE_CLASS(TimerText, (NumericText), (), (), ())
};
