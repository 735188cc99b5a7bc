#pragma once

#include "client/Prelude.h"
#include "client/audio/FMODEventWrapper.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/tween/Tween.h"

class MatchPotWidget;
class PlayerNameWidget;
class ProfilePicture;

namespace engine {
class Image;
class Particles;
class Sprite;
class Text;
} // namespace engine

// One team on the MatchLoadingScreen. Side 1 is the player, who comes from the left, and -1 the opponent.
class VersusNameBar : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // Fills it, and leaves it waiting beside the screen.
    void Show(const GameServerManager::I_GameStateApi&, std::string_view currencyType, int64_t entryFee,
              bool showTrophies, int side, bool isPlayer);
    void SetPlayerAvatar(const GameState&);
    void SetOppAvatar(const GameState&);
    Routine AnimateIn(int side, float animSlideTime, FMODEventWrapper slideInClip);
    Tween ShowEntryFee();
    // The fee flies into the pot.
    Sequence AnimateCoins(Ref<MatchPotWidget>);

    static void MarkFields(Marks<VersusNameBar>&);

    Ref<PlayerNameWidget> nameWidget;
    Ref<Text> trophyCountText;
    // Its parent is the panel that goes away with the coins.
    Ref<Text> entryFeeText;
    Ref<Image> entryFeeCurrencyIcon;
    Ref<Image> trophyIcon;
    Ref<ProfilePicture> playerAvatar;
    Ref<SceneObject> matchCostPanel;
    Ref<Particles> explosionParticleEffect;
    Ref<Sprite> energyIcon;
    Ref<Sprite> coinsIcon;

private:
    void OnWake() override { HideEffects(); }

    Ref<Transform> GetEntryFeePanel() const;
    void HideEntryFee();
    void HideEffects();

    int64_t m_entryFee = 0;

    BOOST_DESCRIBE_CLASS(VersusNameBar, (Component),
                         (nameWidget, trophyCountText, entryFeeText, entryFeeCurrencyIcon, trophyIcon, playerAvatar,
                          matchCostPanel, explosionParticleEffect, energyIcon, coinsIcon, ShowEntryFee),
                         (), ())
};

// The rules of a match, which pop up one after another.
class GameRulesLoadingTips : public Component {
public:
    // Its children are the rules.
    Ref<SceneObject> rules;
    Ref<Transform> contentRoot;
    Ref<Transform> burstEffect;
    FMODEventWrapper introSoundFx;
    FMODEventWrapper showRuleSoundFx;
    Ref<Text> gamesLastTring;

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(GameRulesLoadingTips, (Component),
                         (rules, contentRoot, burstEffect, introSoundFx, showRuleSoundFx, gamesLastTring), (), ())
};
