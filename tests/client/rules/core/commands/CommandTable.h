#pragma once

#include "engine/data/Json.h"
#include "tests/support/RulesStage.h"

#include <set>
#include <source_location>
#include <typeinfo>

// Runs commands for a player who can afford them, and looks in the kit's document for what each has done.
// A path begins with "Data" for what the client knows as well, or with "Kit".
class CommandTable : public RichPlayer {
public:
    using Where = std::source_location;

    struct By {
        int64_t difference;
    };
    // To another value, to this one, or by so much. What is missing counts as null, or as 0.
    using Change = std::variant<std::monostate, Json, By>;

    // In place of a path, where the local kit or the shipped tuning leaves the command nothing to do.
    static constexpr std::string_view kNoTrace = "";

    // The set gets the type name of each command that has a row.
    explicit CommandTable(std::set<std::string>& run)
        : m_run(run)
    {}

    // The kit must accept the command, and the value at the path must change. Returns the command's result.
    template<class Command>
    auto Row(Command command, std::string_view path, const Change& change = {}, Where where = Where::current())
    {
        const Watch watch(*this, typeid(Command), path, change, where);
        return api.ExecuteCommand(command);
    }

    // For what the shipped tuning does not offer. The kit's line in the log names the function that was called.
    template<class Command>
    void RefusedRow(Command command, std::string_view refusal, Where where = Where::current())
    {
        const size_t logged = Begin(typeid(Command));
        api.ExecuteCommand(command);
        ExpectRefusal(logged, refusal, where);
    }

    static JSONNode At(std::string_view path);

private:
    // Checks when the command has run.
    class Watch {
    public:
        Watch(CommandTable&, const std::type_info& command, std::string_view path, const Change&, Where);
        ~Watch();

    private:
        CommandTable& m_table;
        size_t m_logged;
        std::string_view m_path;
        const Change& m_change;
        Json m_before;
        Where m_where;
    };

    // Answers the length of the log.
    size_t Begin(const std::type_info& command);
    void ExpectRefusal(size_t logged, std::string_view refusal, Where);

    std::set<std::string>& m_run;
};
