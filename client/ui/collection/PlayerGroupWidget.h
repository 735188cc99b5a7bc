#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

#include <functional>
#include <vector>

namespace engine {
class Text;
}

class ItemPanel;

// Cards under a label.
class PlayerGroupWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using AddPlayerItem = std::function<void(const std::string& cardId, Ref<SceneObject> item)>;

    void SetGroupLabel(const std::string& labelText);
    void ShowGroupLabel(bool show) { groupLabelPanel->SetActive(show); }
    void Populate(const std::vector<std::string>& cardIds, const AddPlayerItem&);

    Ref<Text> groupLabel;
    Ref<SceneObject> groupLabelPanel;
    Ref<ItemPanel> cardsPanel;

private:
    BOOST_DESCRIBE_CLASS(PlayerGroupWidget, (Component), (groupLabel, groupLabelPanel, cardsPanel), (), ())
};
