#pragma once

#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"

class DynamicImage;
class GameModeData;

namespace engine {
class Graphic;
class Text;
} // namespace engine

// For the id of a crate or of its look. One that is unknown gets the default look.
const CrateVisualTuning::RewardVisual& VisualOfReward(const std::string& crateId);

// One step of a game mode's ladder: a crate, and the points that earn it. The template LadderStep.
class GameModeRewardContainer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Fills it with that threshold, and lets it spring in.
    void Present(const GameModeData&, int thresholdIndex);
    void ShowInfo(bool show, bool claimed);
    void SetPackImage(const std::string& spriteName);
    void SetPoints(std::optional<int>);
    void SetClaimed(bool claimed);
    // Opens the crate's details.
    void OnClick();

    Ref<Graphic> backgroundImage;
    Ref<Graphic> backerImage;
    Ref<DynamicImage> packImage;
    Ref<Text> packName;
    Ref<Text> points;
    Ref<SceneObject> claimedTick;
    Color unclaimedColor, claimedColor, unclaimedBackerColor, claimedBackerColor;

    // Comes before the details open.
    Callback<> OnClickDelegate;

private:
    std::string m_crateId;

    BOOST_DESCRIBE_CLASS(GameModeRewardContainer, (Component),
                         (backgroundImage, backerImage, packImage, packName, points, claimedTick, unclaimedColor,
                          claimedColor, unclaimedBackerColor, claimedBackerColor, OnClick),
                         (), ())
};

// The way from one threshold to the next.
class GameModeRewardProgress : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<GameModeRewardProgress>&);

    // Answers whether the score has come all the way. The reward may be blank.
    bool Initialize(int minPoints, int maxPoints, int score, const std::string& rewardId, bool completed);

    // From the bottom, or else from the left.
    bool Vertical = true;
    Ref<RectTransform> ProgressBar;
    Ref<Text> ProgressText;
    Ref<SceneObject> ProgressBubble;
    Ref<Text> Goal;
    // Its parent gives way to the mark of completion.
    Ref<DynamicImage> Reward;
    Ref<SceneObject> Completed;

private:
    BOOST_DESCRIBE_CLASS(GameModeRewardProgress, (Component),
                         (Vertical, ProgressBar, ProgressText, ProgressBubble, Goal, Reward, Completed), (), ())
};
