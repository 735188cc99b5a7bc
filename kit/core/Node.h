#pragma once

#include "kit/core/Json.h"

namespace kit {

struct Document {
    std::string name;
    json::value root;
    // Whoever changes the root raises this.
    uint64_t revision = 0;
};

// A place in a document, whether or not something stands there. It stands for its path and not for an address, so it
// may be kept while the document changes.
//
// Reading a missing number, flag or text throws an error that names the path, unless a fallback is given. A missing
// list or object reads as an empty one. Null counts as missing.
class Node {
public:
    explicit Node(std::shared_ptr<Document>);
    Node(std::string name, json::value root);

    Node operator[](std::string_view key) const;
    Node operator[](int64_t index) const;
    // For tables by level or world whose last entry goes on for ever.
    Node AtOrLast(int64_t index) const;

    bool Exists() const;
    bool Has(std::string_view key) const;
    // Whether a list holds this text.
    bool Contains(std::string_view text) const;
    int64_t Size() const;

    int64_t Int() const;
    double Number() const;
    bool Bool() const;
    std::string Text() const;
    // Unix seconds, from a number or an ISO 8601 text.
    int64_t Date() const;

    int64_t Int(int64_t fallback) const;
    double Number(double fallback) const;
    bool Bool(bool fallback) const;
    std::string Text(std::string_view fallback) const;

    // The elements of a list or the members of an object, in order.
    std::vector<Node> Children() const;
    Ids Keys() const;
    Ids Texts() const;
    std::vector<int64_t> Ints() const;

    // Under which key or index this stands in its parent.
    const std::string& Key() const;
    int64_t Index() const;
    std::string Path() const;

    // Valid until the document changes.
    const json::value& Json() const;
    operator json::value() const { return Json(); }

protected:
    struct Place;

    explicit Node(std::shared_ptr<const Place>);
    const json::value& Expect(bool (json::value::*isRightKind)() const noexcept, const char* kind) const;

    std::shared_ptr<const Place> m_place;
};

// A place that can be written. Writing makes the objects that are missing on the way there.
class Edit : public Node {
public:
    explicit Edit(std::shared_ptr<Document>);

    Edit operator[](std::string_view key) const;
    Edit operator[](int64_t index) const;
    std::vector<Edit> Children() const;

    void Set(json::value) const;
    // Sets what is missing here and below, and leaves the rest.
    void Fill(const json::value& defaults) const;
    // Counts from 0 where nothing stands. Answers the sum.
    int64_t Add(int64_t amount) const;
    void Append(json::value) const;
    // For lists that serve as sets. Each answers whether it changed the list.
    bool Insert(std::string_view text) const;
    bool Remove(std::string_view text) const;
    // Takes this out of its parent. In a list the later elements move up, under their nodes.
    void Erase() const;

    template<class T>
    void Set(const T& value) const
    {
        Set(ToJson(value));
    }

    template<class T>
    void Append(const T& value) const
    {
        Append(ToJson(value));
    }

private:
    explicit Edit(Node);
};

} // namespace kit
