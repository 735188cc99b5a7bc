#include "client/pvp/matchmaking/MatchLoadingWidgets.h"

#include "client/common/Localization.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(VersusNameBar);
REGISTER_CLASS(GameRulesLoadingTips);

namespace {

constexpr float kSlideDistance = 540;
constexpr int64_t kMostCoins = 20;

} // namespace

void VersusNameBar::MarkFields(Marks<VersusNameBar>& marks)
{
    marks[&VersusNameBar::explosionParticleEffect].EmptyByDefault();
}

void VersusNameBar::Show(const GameServerManager::I_GameStateApi& gs, std::string_view currencyType, int64_t entryFee,
                         bool showTrophies, int side, bool isPlayer)
{
    m_entryFee = entryFee;
    nameWidget->SetName(isPlayer ? Localization::Get("HUD_YOU") : gs.I_User()->GetName(),
                        gs.I_SeasonPass()->HasPurchasedSeasonPass());
    trophyCountText->SetText(ToText(gs.I_Trophies()->GetTrophyCount()));
    trophyCountText->Owner()->SetActive(showTrophies);
    trophyIcon->Owner()->SetActive(showTrophies);

    const bool isEnergy = currencyType == "Energy";
    matchCostPanel->SetActive(entryFee > 0 && !isEnergy);
    entryFeeCurrencyIcon->SetSprite(isEnergy ? energyIcon : coinsIcon);
    entryFeeText->SetText(ToText(entryFee));
    GetEntryFeePanel()->SetLocalScale({1, 1, 1});

    Owner()->SetActive(false);
    Tweens::MoveAnchored(GetRectTransform(), Axes::X(-kSlideDistance * static_cast<float>(side)), 0).By();
}

void VersusNameBar::SetPlayerAvatar(const GameState& gamestate)
{
    ShowAvatar(*playerAvatar, 0, gamestate);
}

void VersusNameBar::SetOppAvatar(const GameState& gamestate)
{
    ShowAvatar(*playerAvatar, 1, gamestate);
}

Routine VersusNameBar::AnimateIn(int side, float animSlideTime, FMODEventWrapper slideInClip)
{
    Owner()->SetActive(true);
    Tweens::MoveAnchored(GetRectTransform(), Axes::X(kSlideDistance * static_cast<float>(side)), animSlideTime)
        .By()
        .With(Ease::OutBack);
    co_await Seconds{animSlideTime / 2};
    slideInClip.Play();
    co_await Seconds{animSlideTime / 2};
}

Tween VersusNameBar::ShowEntryFee()
{
    GetEntryFeePanel()->SetLocalScale({});
    return Tweens::Scale(GetEntryFeePanel(), 1, 0.3f).With(Ease::OutBack);
}

Sequence VersusNameBar::AnimateCoins(Ref<MatchPotWidget> pot)
{
    const Vector3 start = entryFeeCurrencyIcon->GetTransform()->Position();
    if (explosionParticleEffect) {
        explosionParticleEffect->Owner()->SetActive(true);
        explosionParticleEffect->GetTransform()->SetPosition(start);
        explosionParticleEffect->Play();
    }

    const auto fee = static_cast<float>(m_entryFee);
    const auto showFee = [this](float left) { entryFeeText->SetText(ToText(RoundTowardZero<int64_t>(left))); };
    Tweens::Number(fee, 0, 0.15f, {this, showFee}).With(Ease::InSine);

    const int64_t coins = std::min(kMostCoins, m_entryFee);
    const auto pay = [pot, worth = fee / static_cast<float>(coins)] { pot->IncrementDisplayValue(worth); };
    return RectTransformExtension::TweenExplodeAndSeek(pot->GetIcon()->GetTransform(),
                                                       {.startPosition = start,
                                                        .explosionOffset = {0, 150},
                                                        .count = coins,
                                                        .radius = 50,
                                                        .onItemReachedTarget = {this, pay},
                                                        .onAnimationComplete = {this, &VersusNameBar::HideEntryFee}});
}

Ref<Transform> VersusNameBar::GetEntryFeePanel() const
{
    return entryFeeText->Owner()->Parent()->GetTransform();
}

void VersusNameBar::HideEntryFee()
{
    Tweens::Scale(GetEntryFeePanel(), 0, 0.3f).With(Ease::InBack).OnComplete(this, &VersusNameBar::HideEffects);
}

void VersusNameBar::HideEffects()
{
    if (explosionParticleEffect)
        explosionParticleEffect->Owner()->SetActive(false);
}

void GameRulesLoadingTips::OnStart()
{
    const int innings = GameServerManager::GetGameStateApi()->Match().GetInningsPerMatch();
    gamesLastTring->SetText(ToUpper(Format(Localization::Get("GAME_RULES_INNINGS"), innings, innings > 1 ? "S" : "")));

    Tweens::Scale(burstEffect, 0, 0.2f).From().Delay(0.3f).OnBegin(this, [this] { introSoundFx.Play(); });
    const Sequence show = Tweens::NewSequence().Append(Tweens::Scale(contentRoot, 0, 0.4f).From()).Wait(0.5f);
    for (const Ref<SceneObject>& rule : rules->Children()) {
        const Tween grow = Tweens::Scale(rule->GetTransform(), 0, 0.4f).From().With(Ease::OutBack);
        show.Append(grow.OnBegin(this, [this] { showRuleSoundFx.Play(); }));
    }
}
