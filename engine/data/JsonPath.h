#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where a walk is in a document. An error does not take steps back, so that its catcher sees where it was raised.
class JsonPath {
public:
    // The key must outlive the step.
    void Enter(std::string_view key) { m_steps.push_back({key, kNoIndex}); }
    void Enter(size_t index) { m_steps.push_back({{}, index}); }
    void Leave() { m_steps.pop_back(); }

    size_t Depth() const { return m_steps.size(); }
    void BackTo(size_t depth) { m_steps.resize(depth); }

    // "Rounds[2].format: <fault>"
    std::string Locate(std::string_view fault) const;

private:
    static constexpr size_t kNoIndex = static_cast<size_t>(-1);

    struct Step {
        std::string_view key;
        size_t index;
    };

    std::vector<Step> m_steps;
};

} // namespace engine
