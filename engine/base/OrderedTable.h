#pragma once

#include "engine/base/Format.h"

#include <initializer_list>
#include <memory>
#include <utility>

// What OrderedMap and OrderedSet share.
namespace engine::detail {

// Owns nodes in the order in which they came and finds them by hash. It knows no key type, so it is compiled once.
class NodeIndex {
public:
    struct Node {
        virtual ~Node() = default;

        size_t hash = 0;
        Node* nextInBucket = nullptr;
    };

    NodeIndex() noexcept;
    NodeIndex(NodeIndex&&) noexcept;
    NodeIndex& operator=(NodeIndex&&) noexcept;
    ~NodeIndex();

    size_t Size() const { return m_nodes.size(); }
    Node& At(size_t place) const;
    Node* FirstInBucket(size_t hash) const { return m_buckets.empty() ? nullptr : m_buckets[hash % m_buckets.size()]; }

    // Takes the node over.
    void Append(Node*, size_t hash);
    void Remove(const Node*);

private:
    void Link(Node&);

    std::vector<std::unique_ptr<Node>> m_nodes;
    std::vector<Node*> m_buckets;
};

[[noreturn]] void ThrowMissingKey(const std::string& key);
[[noreturn]] void ThrowDoubleKey(const std::string& key);

template<class Key>
std::string KeyText(const Key& key)
{
    if constexpr (HasText<Key>)
        return ToText(key);
    else
        return "?";
}

// Text keys are looked up without being copied.
template<class Key>
using KeyView = std::conditional_t<std::same_as<Key, std::string>, std::string_view, Key>;

template<class Item>
struct ItemNode : NodeIndex::Node {
    template<class... Arguments>
    explicit ItemNode(Arguments&&... arguments)
        : item(std::forward<Arguments>(arguments)...)
    {}

    Item item;
};

// Counts places, so it never dangles when the table changes during a loop.
template<class Item>
class ItemIterator {
public:
    using value_type = std::remove_const_t<Item>;
    using difference_type = std::ptrdiff_t;
    using reference = Item&;
    using pointer = Item*;
    using iterator_category = std::forward_iterator_tag;

    ItemIterator() = default;
    ItemIterator(const NodeIndex& index, size_t place)
        : m_index(&index)
        , m_place(place)
    {}

    Item& operator*() const { return static_cast<ItemNode<value_type>&>(m_index->At(m_place)).item; }
    Item* operator->() const { return &**this; }
    ItemIterator operator++(int) { return {*m_index, m_place++}; }
    ItemIterator& operator++()
    {
        ++m_place;
        return *this;
    }
    bool operator==(const ItemIterator& other) const { return Place() == other.Place(); }

private:
    size_t Place() const { return m_index && m_place < m_index->Size() ? m_place : SIZE_MAX; }

    const NodeIndex* m_index = nullptr;
    size_t m_place = 0;
};

// `Item` is the key itself, or a pair that begins with it.
template<class Key, class Item>
class OrderedTable {
public:
    using key_type = Key;
    using value_type = Item;
    using const_iterator = ItemIterator<const Item>;

    OrderedTable() = default;
    OrderedTable(OrderedTable&&) = default;
    OrderedTable& operator=(OrderedTable&&) = default;
    OrderedTable(const OrderedTable& other)
    {
        for (const Item& item : other)
            Append(item);
    }
    OrderedTable& operator=(const OrderedTable& other) { return *this = OrderedTable(other); }

    size_t size() const { return m_index.Size(); }
    bool empty() const { return size() == 0; }
    const_iterator begin() const { return {m_index, 0}; }
    const_iterator end() const { return {m_index, SIZE_MAX}; }

    bool Contains(const KeyView<Key>& key) const { return FindNode(key) != nullptr; }
    void Clear() { m_index = {}; }

    // Whether it was there. The others keep their order, which takes time in proportion to their number.
    bool Remove(const KeyView<Key>& key)
    {
        const Node* node = FindNode(key);
        if (node)
            m_index.Remove(node);
        return node != nullptr;
    }

    template<class Test>
    void RemoveIf(Test test)
    {
        for (size_t place = 0; place < size();) {
            if (const auto& node = static_cast<const Node&>(m_index.At(place)); test(node.item))
                m_index.Remove(&node);
            else
                ++place;
        }
    }

protected:
    using Node = ItemNode<Item>;

    Node* FindNode(const KeyView<Key>& key) const
    {
        const size_t hash = HashOf(key);
        for (NodeIndex::Node* node = m_index.FirstInBucket(hash); node; node = node->nextInBucket) {
            if (node->hash == hash && KeyOf(static_cast<Node*>(node)->item) == key)
                return static_cast<Node*>(node);
        }
        return nullptr;
    }

    template<class... Arguments>
    Item& Append(Arguments&&... arguments)
    {
        Node* node = new Node(std::forward<Arguments>(arguments)...);
        m_index.Append(node, HashOf(KeyOf(node->item)));
        return node->item;
    }

    NodeIndex m_index;

private:
    static size_t HashOf(const KeyView<Key>& key) { return std::hash<KeyView<Key>>()(key); }

    static const Key& KeyOf(const Item& item)
    {
        if constexpr (std::same_as<Item, Key>)
            return item;
        else
            return item.first;
    }
};

} // namespace engine::detail
