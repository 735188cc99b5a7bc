#pragma once

#include "client/rules/core/state/QuestData.h"
#include "client/session/GameServerManager.h"
#include "engine/math/Vector.h"
#include "engine/motion/SeenFirst.h"

class ItemPanel;
class PrizeDisplay;

namespace engine {
class Button;
class Particles;
class Slider;
class Text;
} // namespace engine

// The row of a quest or of a season's challenge: the template QuestRow.
class QuestGoal : public Component {
public:
    static constexpr bool kNeedsRect = true;

    using Quest = GameServer::QuestData;
    using ClaimCallback = Callback<const Quest&, QuestGoal&>;

    // The nearest to their targets first, and the claimed ones last.
    static std::vector<Quest> SortQuests(std::vector<Quest>);
    static void Fill(ItemPanel&, const std::vector<Quest>&, const ClaimCallback& onClaim);
    // What is to be done, in words.
    static std::string Describe(const Quest&);
    // Opens the place where a quest with this `ScreenEvent` is done. An unknown one leads nowhere, and answers false.
    static bool GoTo(std::string_view screenEvent);

    void Setup(const Quest&, const std::shared_ptr<GameServerManager::GameStateApi>& gamestate);
    void PlayClaimedEffect();
    Vector3 ButtonPosition() const;
    Ref<Transform> GetCalloutLocation() const;

    void OnClaimPressed();
    void OnGoPressed();

private:
    void ShowRewards(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate);

    Ref<Text> m_questName, m_questDescription;
    Ref<SceneObject> m_claimUI, m_claimedUI;
    Ref<PrizeDisplay> m_prizeDisplay;
    Ref<Slider> m_progressSlider;
    Ref<Text> m_sliderText;
    // It shows with its parent, for quest points, which no prize can show, and for want of a prize.
    Ref<Text> m_pointValueText;
    Ref<Particles> m_claimEffect;
    Ref<SceneObject> m_xpImage;
    Ref<Text> m_xpCount;
    Ref<Button> m_button, m_goButton;

    Quest m_quest;
    // When its place in the list was last claimed, be it by another quest.
    double m_claimTime = -SeenFirst::kSeconds;
    ClaimCallback m_onClaim;

    BOOST_DESCRIBE_CLASS(QuestGoal, (Component), (OnClaimPressed, OnGoPressed), (),
                         (m_questName, m_questDescription, m_claimUI, m_claimedUI, m_prizeDisplay, m_progressSlider,
                          m_sliderText, m_pointValueText, m_claimEffect, m_xpImage, m_xpCount, m_button, m_goButton))
};
