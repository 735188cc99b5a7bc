#include "platform/messaging/ChannelLog.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/data/Json.h"

#include <algorithm>

namespace platform {

using namespace engine;

namespace {

RealtimeMessage MessageOf(const Json& line)
{
    RealtimeMessage message{line.At("id").AsText(), line.At("name").AsText(), line.At("data").AsText()};
    if (const Json& timestamp = line.At("timestamp"); !timestamp.IsNull())
        message.timestamp = DateTime::Parse(timestamp.AsText());
    return message;
}

} // namespace

ChannelLog ChannelLog::FromText(std::string_view text)
{
    ChannelLog log;
    for (const std::string& lineText : Split(text, "\n", EmptyParts::Drop)) {
        try {
            const Json line = Json::Parse(lineText);
            log.Append(line.At("channel").AsText(), MessageOf(line), DateTime::Parse(line.At("published").AsText()));
        } catch (const Error& error) {
            Log::Warning(Format("Skipped a line of the chat's history: {0}", error.what()));
        }
    }
    return log;
}

std::string ChannelLog::ToText() const
{
    std::string text;
    for (const auto& [serial, channel, published, message] : m_entries) {
        const Json line = Json::Object{
            {"channel", channel},   {"published", published.ToIso()},
            {"id", message.id},     {"name", message.name},
            {"data", message.data}, {"timestamp", message.timestamp ? Json(message.timestamp->ToIso()) : Json()}};
        text += line.ToText() + "\n";
    }
    return text;
}

void ChannelLog::Append(const std::string& channel, RealtimeMessage message, DateTime now)
{
    // Serials begin anew in every run, so they would not do alone.
    if (message.id.empty())
        message.id = Format("{0}:{1}", now.Ticks(), NextSerial());
    m_entries.push_back({NextSerial(), channel, now, std::move(message)});

    if (std::ranges::count(m_entries, channel, &Entry::channel) > kMaxPerChannel)
        m_entries.erase(std::ranges::find(m_entries, channel, &Entry::channel));
    if (m_entries.size() > kMaxInAll)
        m_entries.pop_front();
}

int64_t ChannelLog::FirstSerialSince(DateTime time) const
{
    const auto first = std::ranges::find_if(m_entries, [&](const Entry& entry) { return entry.published >= time; });
    return first == m_entries.end() ? NextSerial() : first->serial;
}

std::vector<RealtimeMessage> ChannelLog::Read(const std::string& channel, int64_t firstSerial) const
{
    std::vector<RealtimeMessage> messages;
    for (const Entry& entry : m_entries)
        if (entry.serial >= firstSerial && entry.channel == channel)
            messages.push_back(entry.message);
    return messages;
}

} // namespace platform
