#include "kit/core/Node.h"

#include "kit/core/Errors.h"

#include <algorithm>
#include <ctime>
#include <optional>

namespace kit {

struct Node::Place {
    std::shared_ptr<Document> document;
    std::shared_ptr<const Place> parent;
    std::string key;
    std::optional<int64_t> index;

    mutable json::value* found = nullptr;
    mutable std::optional<uint64_t> foundInRevision;

    json::value* Find() const
    {
        if (foundInRevision != document->revision) {
            found = parent ? FindIn(parent->Find()) : &document->root;
            foundInRevision = document->revision;
        }
        return found;
    }

    json::value* FindIn(json::value* container) const
    {
        if (!container)
            return nullptr;
        if (index)
            return container->is_array() ? container->get_array().if_contains(*index) : nullptr;
        return container->is_object() ? container->get_object().if_contains(key) : nullptr;
    }

    // For the one change that the caller is about to make.
    json::value& Open() const
    {
        json::value* value = Find();
        if (!value)
            value = &Make();
        ++document->revision;
        return *value;
    }

    json::value& Make() const
    {
        if (index)
            throw Error(Path() + " is outside its list");
        if (key.find(' ') != std::string::npos)
            throw Error(Path() + " has a blank in its key");

        json::value& container = parent->Open();
        if (container.is_null())
            container.emplace_object();
        if (!container.is_object())
            throw Error(parent->Path() + " is not an object");
        return container.get_object()[key];
    }

    int Depth() const { return parent ? parent->Depth() + 1 : 0; }

    std::string Path() const
    {
        if (!parent)
            return document->name;
        return parent->Path() + (index ? '[' + std::to_string(*index) + ']' : '.' + key);
    }
};

Node::Node(std::shared_ptr<const Place> place)
    : m_place(std::move(place))
{}

Node::Node(std::shared_ptr<Document> document)
    : Node(std::make_shared<const Place>(std::move(document)))
{}

Node::Node(std::string name, json::value root)
    : Node(std::make_shared<Document>(std::move(name), std::move(root)))
{}

Node Node::operator[](std::string_view key) const
{
    return Node(std::make_shared<const Place>(m_place->document, m_place, std::string(key)));
}

Node Node::operator[](int64_t index) const
{
    return Node(std::make_shared<const Place>(m_place->document, m_place, std::string(), index));
}

Node Node::AtOrLast(int64_t index) const
{
    return (*this)[std::min(index, Size() - 1)];
}

bool Node::Exists() const
{
    return !Json().is_null();
}

bool Node::Has(std::string_view key) const
{
    return (*this)[key].Exists();
}

bool Node::Contains(std::string_view text) const
{
    if (!Exists())
        return false;
    return std::ranges::any_of(Expect(&json::value::is_array, "a list").get_array(), [&](const json::value& element) {
        return element.is_string() && element.get_string() == text;
    });
}

int64_t Node::Size() const
{
    if (!Exists())
        return 0;
    const json::value& value = Expect(&json::value::is_structured, "a list or an object");
    return value.is_array() ? std::ssize(value.get_array()) : std::ssize(value.get_object());
}

int64_t Node::Int() const
{
    return ToInt(Json().is_bool() ? Json() : Expect(&json::value::is_number, "a number"));
}

double Node::Number() const
{
    return ToNumber(Expect(&json::value::is_number, "a number"));
}

bool Node::Bool() const
{
    return ToInt(Json().is_number() ? Json() : Expect(&json::value::is_bool, "a flag")) != 0;
}

std::string Node::Text() const
{
    return std::string(Expect(&json::value::is_string, "a text").get_string());
}

int64_t Node::Date() const
{
    if (!Json().is_string())
        return Int();

    const std::string text = Text();
    for (const char* format : {"%FT%T%z", "%FT%T", "%F"}) {
        std::tm time{};
        const char* rest = strptime(text.c_str(), format, &time);
        if (!rest || *rest)
            continue;
        const long zoneOffset = time.tm_gmtoff;
        return timegm(&time) - zoneOffset;
    }
    throw Error(Path() + " is not a date");
}

int64_t Node::Int(int64_t fallback) const
{
    return Exists() ? Int() : fallback;
}

double Node::Number(double fallback) const
{
    return Exists() ? Number() : fallback;
}

bool Node::Bool(bool fallback) const
{
    return Exists() ? Bool() : fallback;
}

std::string Node::Text(std::string_view fallback) const
{
    return Exists() ? Text() : std::string(fallback);
}

std::vector<Node> Node::Children() const
{
    std::vector<Node> children;
    if (const auto* object = Json().if_object())
        for (const auto& member : *object)
            children.push_back((*this)[member.key()]);
    else
        for (int64_t i = 0; i < Size(); ++i)
            children.push_back((*this)[i]);
    return children;
}

Ids Node::Keys() const
{
    Ids keys;
    if (Exists())
        for (const auto& member : Expect(&json::value::is_object, "an object").get_object())
            keys.emplace_back(member.key());
    return keys;
}

Ids Node::Texts() const
{
    Ids texts;
    for (const Node& child : Children())
        texts.push_back(child.Text());
    return texts;
}

std::vector<int64_t> Node::Ints() const
{
    std::vector<int64_t> numbers;
    for (const Node& child : Children())
        numbers.push_back(child.Int());
    return numbers;
}

const std::string& Node::Key() const
{
    return m_place->key;
}

int64_t Node::Index() const
{
    if (!m_place->index)
        throw Error(Path() + " is not in a list");
    return *m_place->index;
}

std::string Node::Path() const
{
    return m_place->Path();
}

const json::value& Node::Json() const
{
    static const json::value kNull;
    const json::value* value = m_place->Find();
    return value ? *value : kNull;
}

const json::value& Node::Expect(bool (json::value::*isRightKind)() const noexcept, const char* kind) const
{
    const json::value& value = Json();
    if (!(value.*isRightKind)())
        throw Error(Path() + (value.is_null() ? " is missing" : std::string(" is not ") + kind));
    return value;
}

Edit::Edit(std::shared_ptr<Document> document)
    : Node(std::move(document))
{}

Edit::Edit(Node node)
    : Node(std::move(node))
{}

Edit Edit::operator[](std::string_view key) const
{
    return Edit(Node::operator[](key));
}

Edit Edit::operator[](int64_t index) const
{
    return Edit(Node::operator[](index));
}

std::vector<Edit> Edit::Children() const
{
    std::vector<Edit> children;
    for (Node& child : Node::Children())
        children.push_back(Edit(std::move(child)));
    return children;
}

void Edit::Set(json::value value) const
{
    CheckStorable(value, Path(), m_place->Depth());
    m_place->Open() = std::move(value);
}

void Edit::Fill(const json::value& defaults) const
{
    if (!Exists())
        return Set(defaults);
    if (const auto* members = defaults.if_object())
        for (const auto& [key, member] : *members)
            (*this)[key].Fill(member);
}

int64_t Edit::Add(int64_t amount) const
{
    int64_t sum = 0;
    if (__builtin_add_overflow(Int(0), amount, &sum))
        throw Error(Path() + " would overflow");
    Set(sum);
    return sum;
}

void Edit::Append(json::value value) const
{
    CheckStorable(value, Path(), m_place->Depth() + 1);
    if (!Exists())
        Set(json::array());
    Expect(&json::value::is_array, "a list");
    m_place->Open().get_array().push_back(std::move(value));
}

bool Edit::Insert(std::string_view text) const
{
    if (Contains(text))
        return false;
    Append(text);
    return true;
}

bool Edit::Remove(std::string_view text) const
{
    if (!Contains(text))
        return false;
    json::array& list = m_place->Open().get_array();
    list.erase(std::ranges::find(list, json::value(text)));
    return true;
}

void Edit::Erase() const
{
    if (!m_place->parent || !m_place->Find())
        return;
    json::value& container = m_place->parent->Open();
    if (m_place->index)
        container.get_array().erase(container.get_array().begin() + *m_place->index);
    else
        container.get_object().stable_erase(m_place->key);
}

} // namespace kit
