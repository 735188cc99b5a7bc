#include "engine/base/OrderedTable.h"

#include "engine/base/Error.h"
#include "engine/base/Lists.h"

#include <algorithm>

namespace engine::detail {

NodeIndex::NodeIndex() noexcept = default;
NodeIndex::NodeIndex(NodeIndex&&) noexcept = default;
NodeIndex::~NodeIndex() = default;

// The old nodes go last: `other` may live in one of them, and their destructors may look at this table.
NodeIndex& NodeIndex::operator=(NodeIndex&& other) noexcept
{
    NodeIndex old(std::move(other));
    m_nodes.swap(old.m_nodes);
    m_buckets.swap(old.m_buckets);
    return *this;
}

NodeIndex::Node& NodeIndex::At(size_t place) const
{
    return *engine::At(m_nodes, place);
}

void NodeIndex::Append(Node* node, size_t hash)
{
    node->hash = hash;
    m_nodes.push_back(std::unique_ptr<Node>(node));
    if (m_nodes.size() <= m_buckets.size()) {
        Link(*node);
        return;
    }
    // An odd count, because numbers and addresses are their own hashes and often share their low bits.
    m_buckets.assign(2 * m_nodes.size() + 5, nullptr);
    for (const std::unique_ptr<Node>& each : m_nodes)
        Link(*each);
}

void NodeIndex::Remove(const Node* node)
{
    Node** link = &m_buckets[node->hash % m_buckets.size()];
    while (*link != node)
        link = &(*link)->nextInBucket;
    *link = node->nextInBucket;

    const auto place = std::ranges::find(m_nodes, node, &std::unique_ptr<Node>::get);
    const std::unique_ptr<Node> removed = std::move(*place);
    m_nodes.erase(place);
}

void NodeIndex::Link(Node& node)
{
    node.nextInBucket = std::exchange(m_buckets[node.hash % m_buckets.size()], &node);
}

void ThrowMissingKey(const std::string& key)
{
    throw LookupError("Key='" + key + "'.  The given key was not present in the dictionary.");
}

void ThrowDoubleKey(const std::string& key)
{
    throw ArgumentError("Key='" + key + "'.  An item with the same key has already been added. Key: " + key);
}

} // namespace engine::detail
