#pragma once

#include "client/ui/framework/GameMenu.h"
#include "client/ui/hub/worlds/WorldTuning.h"

class ItemPanel;

class LevelSelectIcon : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetLevel(const WorldTuning::SerializableLevel&);
    const WorldTuning::SerializableLevel& GetLevelData() const { return m_levelData; }
    void OnPressed();

private:
    Ref<Text> m_levelText;

    WorldTuning::SerializableLevel m_levelData;

    BOOST_DESCRIBE_CLASS(LevelSelectIcon, (Component), (OnPressed), (), (m_levelText))
};

// For developers: every level of every world. A choice goes into the pre-match record, and starts no match.
class LevelSelectScreen : public GameMenu<LevelSelectScreen> {
public:
    static void OnLevelSelect(const LevelSelectIcon&);

private:
    void OnOpen() override;

    Ref<ItemPanel> m_selectLevelPanel;

    BOOST_DESCRIBE_CLASS(LevelSelectScreen, (GameMenu), (), (), (m_selectLevelPanel))
};
