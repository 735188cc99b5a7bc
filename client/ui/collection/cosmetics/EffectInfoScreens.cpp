/*
 * Previews one home-run celebration or one ball trail and equips it on request. Show opens a
 * screen and hands the key to Setup, which fills the caption and starts the preview. The home-run
 * screen runs its own load and loop on the demo field, while the ball-trail screen leaves both to
 * its display widget. Closing is a routine that waits for the field to unload before it closes the
 * menu, and while it runs further presses are turned away.
 */
#include "client/ui/collection/cosmetics/EffectInfoScreens.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/ball/BallTrailEffectTuning.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/players/BaseballPlayer.h"
#include "client/match/presentation/hud/HomeRunEffectSpawner.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/commands/CosmeticsCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/AssetBundleLoader.h"
#include "client/ui/collection/cosmetics/BallTrailEffectDisplayWidget.h"
#include "client/ui/collection/cosmetics/EffectDemoField.h"
#include "client/ui/framework/DynamicImage.h"
#include "engine/animation/AnimationClip.h"
#include "engine/base/Finally.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/TextureImage.h"

REGISTER_CLASS(CosmeticEffectCaption);
REGISTER_CLASS(HomeRunEffectInfoScreen);
REGISTER_CLASS(BallTrailEffectInfoScreen);

using namespace GameServer;

namespace {

constexpr float kFoldedBanner = 0.01f;
// The batter, and those who join him. The last stands for all further ones.
constexpr CardFieldPosition kRunners[] = {CardFieldPosition::DesignatedHitter, CardFieldPosition::FirstBase,
                                          CardFieldPosition::SecondBase, CardFieldPosition::ThirdBase,
                                          CardFieldPosition::LeftField};

} // namespace

CosmeticEffect CosmeticEffect::Of(const CosmeticsFunctions& cosmetics, CosmeticType kind, const std::string& id)
{
    // Generic, so that it takes the effect of either tuning, as long as that has a NameLoc and an
    // effectIcon.
    const auto describe = [&](const auto& effect) {
        return CosmeticEffect{.nameLoc = effect.NameLoc,
                              .icon = effect.effectIcon,
                              .isOwned = id.empty() || cosmetics.IsOwned(kind, id),
                              .isActive = id == cosmetics.GetActive(kind)};
    };
    // The tuning is searched by visual key, while owning and equipping go by id.
    const std::string visualKey = cosmetics.GetVisualKey(kind, id);
    return kind == CosmeticType::BallTrails ? describe(Tuning::ballTrailEffectTuning()->GetEffect(visualKey))
                                            : describe(Tuning::homeRunEffectTuning()->GetHomeRunEffect(visualKey));
}

void CosmeticEffectCaption::Setup(CosmeticType kind, const std::string& id)
{
    const CosmeticEffect effect = CosmeticEffect::Of(gamestate()->Cosmetics(), kind, id);
    titleText->SetText(Localization::Get(effect.nameLoc));
    // Each effect needs a second localized term, which is that of its name with this ending.
    descriptionText->SetText(Localization::Get(effect.nameLoc + "_DESCRIPTION"));
    activeButton->SetInteractable(effect.isOwned && !effect.isActive);
    activeButtonText->SetText(Localization::Get(effect.isActive  ? "ACTIVE_TEXT"
                                                : effect.isOwned ? "SEASON_PASS_ACTIVATE_BUTTON"
                                                                 : "LOCKED_TEXT"));
}

void HomeRunEffectInfoScreen::Show(const std::string& homeRunKey)
{
    if (const Ref<HomeRunEffectInfoScreen> screen = Open())
        screen->Setup(homeRunKey);
}

void HomeRunEffectInfoScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    // ShowBanner animates this scale, so the value of the layout is saved before the first banner
    // and put back at the start of each.
    m_defaultHomeRunOverlayScale = homeRunOverlayRoot->GetTransform()->LocalScale();
}

void HomeRunEffectInfoScreen::OnClose()
{
    // Covers a close that did not come through CloseScreen, which would otherwise leave the field
    // loaded.
    EffectDemoField::BeginUnload();
    GameMenu::OnClose();
}

void HomeRunEffectInfoScreen::Setup(const std::string& homeRunKey)
{
    constexpr auto kKind = CosmeticType::HomeRunCelebrations;
    m_homeRunKey = homeRunKey;
    // A screen shown again while it is closing would otherwise close on top of the new preview.
    m_closing.Stop();
    m_loopEffectRoutine.Stop();
    caption->Setup(kKind, homeRunKey);
    m_loadingRoutine = StartRoutine(LoadSceneAndStartEffect(gamestate()->Cosmetics().GetVisualKey(kKind, homeRunKey)));
}

Routine HomeRunEffectInfoScreen::LoadSceneAndStartEffect(std::string visualKey)
{
    // The banner and the particles stay hidden after the load too, until the loop turns them on.
    for (const Ref<SceneObject>& part : {sceneRender->Owner(), homeRunOverlayRoot, uiParticleSpawn})
        part->SetActive(false);
    loadingPanel->SetActive(true);
    co_await EffectDemoField::Load();
    loadingPanel->SetActive(false);
    sceneRender->Owner()->SetActive(true);
    const Ref<HomeRunEffectSpawner> spawner = EffectDemoField::Find<HomeRunEffectSpawner>();
    if (!spawner)
        co_return;

    spawner->SetUIEffectSpawn(uiParticleSpawn);
    spawner->ResetCameraAnimation();
    const HomeRunEffect& effect = spawner->SetupHomeRunVisuals(visualKey);
    // An effect without a sprite of its own gets the default banner, so exactly one of the two is
    // active.
    defaultHomeRunOverlay->SetActive(effect.effectSprite.empty());
    homeRunOverlay->Owner()->SetActive(!effect.effectSprite.empty());
    homeRunOverlay->SetSpriteName(effect.effectSprite);
    // LoopEffect takes its own copy of the effect, since it runs on after this routine and its
    // reference are gone.
    m_loopEffectRoutine = StartRoutine(LoopEffect(spawner, effect));
}

Routine HomeRunEffectInfoScreen::LoopEffect(Ref<HomeRunEffectSpawner> spawner, HomeRunEffect effect)
{
    while (true) {
        // Off for a frame and on again, so that the object is enabled anew in each round.
        uiParticleSpawn->SetActive(false);
        co_await NextFrame{};
        uiParticleSpawn->SetActive(true);
        audioEvents()->presentation.HRMenuPreviewGeneric.Play();
        // Runs on the spawner and is not awaited, so the effect plays while the banner is up.
        spawner->StartRoutine(spawner->StartInWorldEffect());
        co_await ShowBanner();
        if (effect.mainPlayerAnimation_2.empty())
            co_await Seconds{0.1f};
        else
            co_await Celebrate(spawner, effect);
        co_await Seconds{delayBetweenCelebrations};
    }
}

Routine HomeRunEffectInfoScreen::ShowBanner()
{
    const Ref<Transform> banner = homeRunOverlayRoot->GetTransform();
    // A tween from an earlier round could still be shrinking the banner, and its OnComplete would
    // hide the new one.
    Tweens::KillAll(banner);
    homeRunOverlayRoot->SetActive(true);
    banner->SetLocalScale(m_defaultHomeRunOverlayScale);
    // From makes it grow from the folded size to the scale set just before, so that scale has to
    // be restored first.
    Tweens::Scale(banner, kFoldedBanner, 0.5f).From();
    const float seconds = 0.1f + gamestate()->Game().HomeRunPresentationTime();
    co_await Seconds{seconds};
    // Not awaited, so a celebration already begins while the banner folds away.
    Tweens::Scale(banner, kFoldedBanner, 0.1f).OnComplete(this, [this] { homeRunOverlayRoot->SetActive(false); });
}

Routine HomeRunEffectInfoScreen::Celebrate(Ref<HomeRunEffectSpawner> spawner, HomeRunEffect effect)
{
    std::vector<Ref<BaseballPlayer>> runners;
    std::vector<Ref<AnimationClip>> clips;
    // Releases the clips and removes the runners at the normal end and on an exception alike. It
    // is declared after both lists and so runs before they are destroyed.
    const Finally leave([&] {
        std::ranges::for_each(clips, AssetBundleLoader::ReferenceCountDecrease);
        for (const Ref<BaseballPlayer>& runner : runners)
            if (runner)
                runner->Owner()->Destroy();
    });
    const auto join = [&](const std::string& clipName) {
        // The size is read before the new runner is added, so it is his index. The first gets 0,
        // the designated hitter. The sixth gets min(5, 4) = 4, the left fielder, and so does the
        // seventh.
        const CardFieldPosition position = kRunners[std::min(runners.size(), std::size(kRunners) - 1)];
        runners.push_back(EffectDemoField::AddPlayer(batterTemplate, At(spawner->BasesTransforms, Field::kHomePlate),
                                                     gamestate()->Cards().GetActiveCardByPosition(position),
                                                     playerUniform));
        // Everybody stands on home plate and looks toward the entry just before it in the list of
        // bases.
        runners.back()->GetTransform()->LookAt(At(spawner->BasesTransforms, Field::kHomePlate - 1)->Position());
        clips.push_back(AssetBundleLoader::Load<AnimationClip>(clipName));
        // Paired with the decrease in the guard, once for each entry, even when two runners share
        // a clip.
        AssetBundleLoader::ReferenceCountIncrease(clips.back());
        runners.back()->StartAnimation(clips.back());
    };

    spawner->PerformCameraTransition(effect.CameraAnimation());
    spawner->StartRoutine(spawner->StartInWorldEffect());
    // The main player joins first and so gets the batter's card.
    join(effect.mainPlayerAnimation_2);
    std::ranges::for_each(effect.otherPlayerAnimations_2, join);
    co_await Seconds{effect.mainPlayerAnimation->length + 0.05f};
    spawner->ResetCameraAnimation();
}

void HomeRunEffectInfoScreen::ActivateButtonPressed()
{
    if (m_closing.IsRunning())
        return;
    gamestate()->ExecuteCommand(CommandApi::CosmeticsCommands::SetActiveHomeRun{.homeRun = m_homeRunKey});
    OnClosePressed();
}

void HomeRunEffectInfoScreen::OnClosePressed()
{
    if (!m_closing.IsRunning() && !m_loadingRoutine.IsRunning())
        m_closing = StartRoutine(CloseScreen());
}

Routine HomeRunEffectInfoScreen::CloseScreen()
{
    // The loop uses objects of the field, so it has to end before the field goes.
    m_loopEffectRoutine.Stop();
    co_await EffectDemoField::Unload();
    Close();
}

void BallTrailEffectInfoScreen::Show(const std::string& effectKey)
{
    if (const Ref<BallTrailEffectInfoScreen> screen = Open())
        screen->Setup(effectKey);
}

void BallTrailEffectInfoScreen::Setup(const std::string& effectKey)
{
    m_effectKey = effectKey;
    m_closing.Stop();
    caption->Setup(CosmeticType::BallTrails, effectKey);
    ballTrailDisplay->StartDisplay(gamestate(), effectKey);
}

void BallTrailEffectInfoScreen::ActivateButtonPressed()
{
    if (m_closing.IsRunning())
        return;
    const std::string kind = EnumName(CosmeticType::BallTrails);
    Analytics::equipCosmetic(kind, m_effectKey);
    // Reads the active trail before the command below replaces it. Afterwards this would report
    // the new trail as the one taken off.
    Analytics::unequipCosmetic(kind, gamestate()->Cosmetics().GetActive(CosmeticType::BallTrails));
    gamestate()->ExecuteCommand(
        CommandApi::CosmeticsCommands::SetActiveCosmetic{.cosmeticId = m_effectKey, .cosmetictype = kind});
    OnClosePressed();
}

void BallTrailEffectInfoScreen::OnClosePressed()
{
    // Allowed during a load, unlike on the home-run screen, because UnloadDisplay itself waits for
    // the load to end.
    if (!m_closing.IsRunning())
        m_closing = StartRoutine(CloseScreen());
}

Routine BallTrailEffectInfoScreen::CloseScreen()
{
    co_await ballTrailDisplay->UnloadDisplay();
    Close();
}
