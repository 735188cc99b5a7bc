#pragma once

#include "client/Prelude.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Transform.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

class FormattedIntText;
class OverrideShader;
class ProgressBarVisual;
class ProgressSlider;
class UpgradeStateWidget;

// What the tiles of cards and of equipment share: the level, and the bar of duplicates that lead to the next one.
// Wherever duplicates are `required`, -1 stands for the top level.
class CollectionTile : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<CollectionTile>&);

    // A beginner has no levels, and a card that is yet to be found neither.
    bool ShowsProgress() const;
    void SetCardLevelText(int level);
    // Answers its seconds, as every animation of a tile does.
    float AnimateCardLevelText(int level);

    Ref<FormattedIntText> levelText;
    Ref<ProgressSlider> progressBar;
    Ref<ProgressBarVisual> progressBarViz;
    Ref<OverrideShader> blackAndWhiteShaderOverride;

protected:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // A template may leave out any part of a tile.
    static void ShowPart(Ref<SceneObject>, bool show);
    static void ShowPart(Ref<Component>, bool show);
    static float PopIn(Ref<Transform> badge);
    static void ShowTerm(Ref<Text>, const std::string& term, const std::string& fallback);

    void ShowDuplicates(int64_t duplicates, int64_t required);
    float AnimateDuplicates(int64_t duplicates, int64_t required, float timeToAnimateFull, Callback<> onFull,
                            Callback<ProgressSlider&> onStep);
    void ShowReadyForUpgrade(bool isReady);
    void GreyOut(bool isGrey);
    // Lists fill their tiles again and again, and nothing of the last card may run on.
    void StopLevelAndBar();

    GameState m_gamestate;
    // From the present level on, whatever the player holds.
    int64_t m_cardsRequiredForMax = 0;

private:
    BOOST_DESCRIBE_CLASS(CollectionTile, (Component),
                         (levelText, progressBar, progressBarViz, blackAndWhiteShaderOverride), (), ())
};

// A tile on which a reveal or an upgrade is played, step by step.
class UpgradeableTile : public CollectionTile {
public:
    static void MarkFields(Marks<UpgradeableTile>&);

    void SetCardLevelProgress(int64_t duplicates, int64_t required);
    float AnimateCardLevelProgress(int64_t duplicates, int64_t required, float timeToAnimateFull,
                                   Callback<> onFull = {}, Callback<ProgressSlider&> onProgressStep = {});
    void SetUpgradeIconAndMessage(bool upgradeReady);
    void ShowProgressBar(bool show);
    void HideUpgradeButton();

    Ref<UpgradeStateWidget> upgradeState;

protected:
    void HideUpgradeState();

private:
    void OnDisable() override { StopLevelAndBar(); }

    BOOST_DESCRIBE_CLASS(UpgradeableTile, (CollectionTile), (upgradeState), (), ())
};
