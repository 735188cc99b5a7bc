#include "tests/client/rules/core/commands/CommandTable.h"

#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"

#include <gmock/gmock.h>

namespace {

Json ValueAt(std::string_view path)
{
    const JSONNode node = path.empty() ? JSONNode() : CommandTable::At(path);
    return node.IsValid() ? node.ToJson() : Json();
}

int64_t NumberOf(const Json& value)
{
    return value.IsNull() ? 0 : static_cast<int64_t>(value.AsNumber());
}

testing::ScopedTrace TraceTo(std::source_location where, std::string_view what)
{
    return {where.file_name(), static_cast<int>(where.line()), std::string(what)};
}

} // namespace

JSONNode CommandTable::At(std::string_view path)
{
    std::vector<std::string> steps = Split(path, "/");
    steps.front() = steps.front() == "Kit" ? "KitData" : "GameData";
    JSONNode node = JSONNode::GetJSONDocRoot("Team", Plugin::GetTeamId());
    for (const std::string& step : steps)
        node = node.IsArray() ? node[std::stoll(step)] : node[step];
    return node;
}

size_t CommandTable::Begin(const std::type_info& command)
{
    m_run.insert(TypeName(command));
    return LogEntries().size();
}

void CommandTable::ExpectRefusal(size_t logged, std::string_view refusal, Where where)
{
    std::string refusals;
    for (const LogEntry& entry : std::span(LogEntries()).subspan(logged))
        if (const size_t start = entry.text.find("Command"); entry.text.find(" was refused") != std::string::npos)
            refusals += entry.text.substr(start);

    const auto trace = TraceTo(where, "this row");
    EXPECT_EQ(refusals, refusal);
    EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

CommandTable::Watch::Watch(CommandTable& table, const std::type_info& command, std::string_view path,
                           const Change& change, Where where)
    : m_table(table)
    , m_logged(table.Begin(command))
    , m_path(path)
    , m_change(change)
    , m_before(ValueAt(path))
    , m_where(where)
{}

CommandTable::Watch::~Watch()
{
    m_table.ExpectRefusal(m_logged, "", m_where);
    if (m_path == kNoTrace)
        return;

    const auto trace = TraceTo(m_where, m_path);
    const Json after = ValueAt(m_path);
    EXPECT_FALSE(after == m_before) << "It is still " << after.ToText();
    if (const Json* value = std::get_if<Json>(&m_change)) {
        EXPECT_EQ(after.ToText(), value->ToText());
    } else if (const By* by = std::get_if<By>(&m_change)) {
        EXPECT_EQ(NumberOf(after) - NumberOf(m_before), by->difference);
    }
}
