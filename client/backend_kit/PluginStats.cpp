/*
 * Sends counts, gauges, histograms and timings to the kit, with their tags flattened into one
 * text. The methods that take tags let ToTagsByteString build that text and pass it their own
 * name, so that a logged error tells which kind of call it came from. Refused tags do not hold
 * back the metric, which is still sent without them.
 */
#include "client/backend_kit/MessageContext.h"
#include "client/backend_kit/Native.h"
#include "client/backend_kit/Plugin.h"
#include "engine/base/Format.h"

namespace QSDK {

namespace {

// The log message below spells out the same 7, so the two have to change together.
constexpr size_t kMostTags = 7;

bool HasSeparator(std::string_view text)
{
    using namespace std::literals;
    // The sv suffix keeps the literal's full length, so the null character is searched for as
    // well. A null inside a tag would end the text early once it is passed on through c_str().
    return text.find_first_of(",=\0"sv) != text.npos;
}

} // namespace

std::string Plugin::ToTagsByteString(std::string_view family, std::string_view key, const Tags& tags)
{
    // Seven tags pass, but with eight none is kept. The count includes tags that the loop below
    // would leave out.
    if (tags.size() > kMostTags) {
        Logging::LogMessageError(
            MessageContext::QSDK,
            Format("(tags.Count={0} > 7) by {1} for {2}\nReduce the number to avoid overwhelming the server.",
                   tags.size(), family, key));
        return {};
    }

    std::string text;
    // The tags a=1, b="x,y" and c=3 give ",a=1,c=3" and one logged error. Without tags the text is
    // empty.
    for (const auto& [name, value] : tags) {
        if (HasSeparator(name) || HasSeparator(value))
            Logging::LogMessageError(MessageContext::QSDK,
                                     Format("The tag \"{0}\" by {1} for {2} holds a separator.", name, family, key));
        else
            text += Format(",{0}={1}", name, value);
    }
    return text;
}

void Plugin::StatsSetConfig(float maxFrequency, float throttlingStart, float throttlingMax)
{
    Native::Call(_QSDK_StatsSetConfig, maxFrequency, throttlingStart, throttlingMax);
}

void Plugin::StatsIncrement(const std::string& key, const Tags& tags, float frequency)
{
    // The temporary tag text lives until the whole expression ends, so its pointer holds during
    // the call.
    Native::Call(_QSDK_StatsIncrement, key.c_str(), ToTagsByteString("StatsIncrement", key, tags).c_str(), frequency);
}

void Plugin::StatsDecrement(const std::string& key, const Tags& tags, float frequency)
{
    Native::Call(_QSDK_StatsDecrement, key.c_str(), ToTagsByteString("StatsDecrement", key, tags).c_str(), frequency);
}

void Plugin::StatsCount(const std::string& key, int delta, const Tags& tags, float frequency)
{
    Native::Call(_QSDK_StatsCount, key.c_str(), delta, ToTagsByteString("StatsCount", key, tags).c_str(), frequency);
}

void Plugin::StatsGauge(const std::string& key, float value, const Tags& tags, float frequency)
{
    Native::Call(_QSDK_StatsGauge, key.c_str(), value, ToTagsByteString("StatsGauge", key, tags).c_str(), frequency);
}

void Plugin::StatsHistogram(const std::string& key, float value, const Tags& tags, float frequency)
{
    Native::Call(_QSDK_StatsHistogram, key.c_str(), value, ToTagsByteString("StatsHistogram", key, tags).c_str(),
                 frequency);
}

void Plugin::StatsTiming(const std::string& key, int milliseconds, const Tags& tags, float frequency)
{
    Native::Call(_QSDK_StatsTiming, key.c_str(), milliseconds, ToTagsByteString("StatsTiming", key, tags).c_str(),
                 frequency);
}

} // namespace QSDK
