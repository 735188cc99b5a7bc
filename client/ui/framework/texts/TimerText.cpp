/*
 * Writes a time span as one string and shows it as a single numeric value, so going from "2d 5h"
 * to "2d 4h" keeps the shape, while "2d 10h" needs another.
 */
#include "client/ui/framework/texts/TimerText.h"

#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(TimerText);

void TimerText::SetTime(TimeSpan timeSpan, const TimerOptions& options)
{
    if (timeSpan < TimeSpan())
        return Log::Error("TimeSpan return negative values", this);
    const TimerFormat* format = TimerFormat::GetPrettyFormat(
        timeSpan, options.formatStringForTimeSpan, options.prettyFormatDelegate, options.precision, options.zeroPad);
    if (!format)
        return;

    // Stored only once a format is found, so RepeatLastCall repeats a call that did show.
    m_timeSpan = timeSpan;
    m_options = options;
    m_onLocalize = options.onLocalize;
    const std::string_view finalFormat = options.formatStringForFinalResult;
    Show(finalFormat.empty() ? "{0}" : finalFormat, std::array{format->Write(timeSpan)});
}

void TimerText::RepeatLastCall()
{
    SetTime(m_timeSpan, m_options);
}
