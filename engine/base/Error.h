#pragma once

#include <source_location>
#include <stdexcept>
#include <string>

namespace engine {

// The base of the project's exceptions. It remembers where it was raised, which the log shows as its trace.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, std::source_location where = std::source_location::current())
        : std::runtime_error(message)
        , m_where(where)
    {}

    const std::source_location& Where() const { return m_where; }

private:
    std::source_location m_where;
};

// An empty reference was used.
struct MissingReferenceError : Error {
    using Error::Error;
};

// A key that is not there, or an index outside its list.
struct LookupError : Error {
    using Error::Error;
};

// A value that the callee cannot take: a double key, a number out of range.
struct ArgumentError : Error {
    using Error::Error;
};

// A text or a document that does not have the expected form.
struct FormatError : Error {
    using Error::Error;
};

} // namespace engine
