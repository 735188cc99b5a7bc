#pragma once

#include <boost/json/value.hpp>

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A value of a tuning document and the place where it stands, such as "cards/StarterCards/3".
struct Entry {
    std::string path;
    boost::json::value value;

    // A value of another kind reads as 0 or "", and then fails the rule that asked.
    double Number() const;
    std::string Text() const;
    std::size_t Size() const;
    // The last step of the path.
    std::string Name() const;
};

using Entries = std::vector<Entry>;

// Finds values in the tuning documents and collects the faults that rules report about them.
//
// A pattern is a path whose steps may be:
//   name    that member or list position; its absence is a fault, so no rule passes by matching nothing
//   name?   the same, but it may be absent
//   *       every member or element
//   #       the name of every member
//   **      the value itself and everything below it; follow it with name?
// Several patterns are joined by blanks.
class Inspection {
public:
    // `documents` maps each root's name to its document, and must outlive the inspection.
    explicit Inspection(const boost::json::value& documents);

    Entries All(std::string_view patterns);
    Entries All(const Entry& from, std::string_view patterns);
    // A null entry stands in for a missing one.
    Entry One(std::string_view path);
    Entry One(const Entry& from, std::string_view path);
    std::set<std::string> Texts(std::string_view patterns);

    void Require(bool holds, const Entry& entry, const std::string& complaint);
    // Lines of the form `path: complaint`, or `path: "text" complaint` for an entry that is a text.
    const std::set<std::string>& Faults() const { return m_faults; }

private:
    using Steps = std::vector<std::string_view>;

    Entries Match(const std::string& path, const boost::json::value& value, std::string_view patterns);
    void Walk(const std::string& path, const boost::json::value& value, const Steps& steps, std::size_t next,
              Entries& found);

    const boost::json::value& m_documents;
    std::set<std::string> m_faults;
};

} // namespace content
