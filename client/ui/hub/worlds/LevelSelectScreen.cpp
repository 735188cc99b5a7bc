#include "client/ui/hub/worlds/LevelSelectScreen.h"

#include "client/match/engine/PreMatchData.h"
#include "client/session/GameManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(LevelSelectIcon);
REGISTER_CLASS(LevelSelectScreen);

void LevelSelectIcon::SetLevel(const WorldTuning::SerializableLevel& level)
{
    m_levelData = level;
    m_levelText->SetText(level.sceneName);
}

void LevelSelectIcon::OnPressed()
{
    LevelSelectScreen::OnLevelSelect(*this);
}

void LevelSelectScreen::OnOpen()
{
    GameMenu::OnOpen();
    std::vector<WorldTuning::SerializableLevel> levels;
    for (const WorldTuning::SerializableWorld& world : Tuning::worlds()->Worlds)
        levels.insert(levels.end(), world.levels.begin(), world.levels.end());
    m_selectLevelPanel->Populate(levels, [](const auto& level, Ref<SceneObject> item) {
        item->GetComponent<LevelSelectIcon>()->SetLevel(level);
    });
}

void LevelSelectScreen::OnLevelSelect(const LevelSelectIcon& icon)
{
    PreMatchData& match = GameManager::PreMatch();
    match.startingPlayerIndex = static_cast<uint16_t>(Random().Integer(0, 2));
    match.levelId = icon.GetLevelData().sceneName;
}
