/*
 * Declares two kinds of challenge row behind one interface, so that either can be filled with the
 * same Init call and asked whether it is complete. One kind shows a single challenge and remembers
 * the result. The other keeps a list of the first kind and works out its state from them whenever
 * it is asked.
 */
#pragma once

#include "client/rules/competition/MetagameTierProgress.h"
#include "client/rules/core/tuning/MetagameTuningData.h"
#include "engine/core/Component.h"

namespace engine {
class Graphic;
class Text;
} // namespace engine

class ProgressBar;

// A row of the race's challenges.
class ITierChallengeBlock : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using Tier = GameServer::MetagameTuningData::MetagameTier;

    // Tiers are numbered from 1.
    virtual void Init(int tier, const Tier& tierData, const GameServer::MetagameTierProgress&) = 0;
    virtual bool IsComplete() const = 0;

    BOOST_DESCRIBE_CLASS(ITierChallengeBlock, (Component), (), (), ())
};

// The first challenge of a tier. It pays by itself, with the match that completes it.
class TierChallenge : public ITierChallengeBlock {
public:
    void Init(int tier, const Tier& tierData, const GameServer::MetagameTierProgress&) override;
    bool IsComplete() const override { return m_isComplete; }
    void OnGoButtonPressed();
    void OnClaimButtonPressed() {}

    static void MarkFields(Marks<TierChallenge>&);

private:
    Ref<Graphic> m_background;
    Ref<Text> m_tierText;
    Ref<Text> m_challengeText;
    Ref<Text> m_progressText;
    Ref<Text> m_coinRewardText;
    Ref<Text> m_fameRewardText;
    Ref<ProgressBar> m_progressSlider;
    Ref<SceneObject> m_goButton;
    // Always hidden.
    Ref<SceneObject> m_claimButton;
    // Shown exactly when the challenge is complete, while the go button shows exactly when it is
    // not.
    Ref<SceneObject> m_claimedOverlay;

    // Set by Init alone, so it reflects the progress passed in then and does not follow later
    // changes.
    bool m_isComplete = false;

    BOOST_DESCRIBE_CLASS(TierChallenge, (ITierChallengeBlock), (OnGoButtonPressed, OnClaimButtonPressed), (),
                         (m_background, m_tierText, m_challengeText, m_progressText, m_coinRewardText, m_fameRewardText,
                          m_progressSlider, m_goButton, m_claimButton, m_claimedOverlay))
};

// All challenges of a tier, each of which pays the tier's rewards. It is filled once.
class TierChallengeGroup : public ITierChallengeBlock {
public:
    void Init(int tier, const Tier& tierData, const GameServer::MetagameTierProgress&) override;
    // Before Init the list is empty and this is true, since 0 equals 0; a single row starts out as
    // false.
    bool IsComplete() const override { return CompletedChallenges() == std::ssize(m_tierChallenges); }
    int CompletedChallenges() const;

private:
    // Copied under the container once for each challenge of the tier.
    Ref<TierChallenge> m_tierChallengeTemplate;
    Ref<SceneObject> m_tierChallengeContainer;
    Ref<Text> m_tierText;
    Ref<Text> m_progressText;

    // Init only appends to this list and never clears it, which is why a group is filled just
    // once.
    std::vector<Ref<TierChallenge>> m_tierChallenges;

    BOOST_DESCRIBE_CLASS(TierChallengeGroup, (ITierChallengeBlock), (), (),
                         (m_tierChallengeTemplate, m_tierChallengeContainer, m_tierText, m_progressText))
};
