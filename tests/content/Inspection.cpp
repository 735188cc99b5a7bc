#include "tests/content/Inspection.h"

#include <algorithm>
#include <charconv>

namespace json = boost::json;

namespace content {
namespace {

std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find(separator, start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

std::string Below(const std::string& path, std::string_view name)
{
    return path + (path.empty() ? "" : "/") + std::string(name);
}

const json::value* FindChild(const json::value& parent, std::string_view name)
{
    if (const json::object* members = parent.if_object())
        return members->if_contains(name);

    std::size_t index = 0;
    const bool isIndex = std::from_chars(name.data(), name.data() + name.size(), index).ec == std::errc();
    return isIndex && parent.is_array() ? parent.get_array().if_contains(index) : nullptr;
}

template<class Visit>
void ForEachChild(const json::value& parent, Visit visit)
{
    if (const json::object* members = parent.if_object()) {
        for (const auto& member : *members)
            visit(std::string(member.key()), member.value());
    } else if (const json::array* elements = parent.if_array()) {
        for (std::size_t i = 0; i < elements->size(); ++i)
            visit(std::to_string(i), (*elements)[i]);
    }
}

} // namespace

double Entry::Number() const
{
    return value.is_number() ? value.to_number<double>() : 0;
}

std::string Entry::Text() const
{
    return value.is_string() ? std::string(value.get_string()) : "";
}

std::size_t Entry::Size() const
{
    if (value.is_object())
        return value.get_object().size();
    return value.is_array() ? value.get_array().size() : 0;
}

std::string Entry::Name() const
{
    return path.substr(path.rfind('/') + 1);
}

Inspection::Inspection(const json::value& documents)
    : m_documents(documents)
{}

Entries Inspection::All(std::string_view patterns)
{
    return Match("", m_documents, patterns);
}

Entries Inspection::All(const Entry& from, std::string_view patterns)
{
    return Match(from.path, from.value, patterns);
}

Entry Inspection::One(std::string_view path)
{
    const Entries found = All(path);
    return found.empty() ? Entry{std::string(path), nullptr} : found.front();
}

Entry Inspection::One(const Entry& from, std::string_view path)
{
    const Entries found = All(from, path);
    return found.empty() ? Entry{Below(from.path, path), nullptr} : found.front();
}

std::set<std::string> Inspection::Texts(std::string_view patterns)
{
    std::set<std::string> texts;
    for (const Entry& entry : All(patterns))
        texts.insert(entry.Text());
    return texts;
}

void Inspection::Require(bool holds, const Entry& entry, const std::string& complaint)
{
    if (holds)
        return;
    const std::string text = entry.Text();
    m_faults.insert(entry.path + ": " + (text.empty() ? "" : '"' + text + "\" ") + complaint);
}

Entries Inspection::Match(const std::string& path, const json::value& value, std::string_view patterns)
{
    Entries found;
    for (const std::string_view pattern : Split(patterns, ' '))
        Walk(path, value, Split(pattern, '/'), 0, found);
    return found;
}

void Inspection::Walk(const std::string& path, const json::value& value, const Steps& steps, std::size_t next,
                      Entries& found)
{
    if (next == steps.size()) {
        found.push_back({path, value});
        return;
    }

    std::string_view step = steps[next];
    if (step == "**")
        Walk(path, value, steps, next + 1, found);
    if (step == "**" || step == "*" || step == "#") {
        ForEachChild(value, [&](const std::string& name, const json::value& child) {
            if (step == "#")
                found.push_back({Below(path, name), json::string(name)});
            else
                Walk(Below(path, name), child, steps, step == "*" ? next + 1 : next, found);
        });
        return;
    }

    const bool isOptional = step.ends_with('?');
    step.remove_suffix(isOptional ? 1 : 0);
    if (const json::value* child = FindChild(value, step))
        Walk(Below(path, step), *child, steps, next + 1, found);
    else if (!isOptional)
        m_faults.insert(Below(path, step) + ": is missing");
}

} // namespace content
