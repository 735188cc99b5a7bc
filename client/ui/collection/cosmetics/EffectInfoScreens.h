/*
 * Declares the preview screens for home-run celebrations and ball trails, the caption they share,
 * and the description of an effect from which that caption is filled. Each screen is entered
 * through its static Show and keeps the key of the effect on view for its activate button. Each
 * leaves through a closing routine, whose handle also tells whether the closing is already under
 * way.
 */
#pragma once

#include "client/match/presentation/hud/HomeRunEffectTuning.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/ui/framework/GameMenu.h"

class BallTrailEffectDisplayWidget;
class DynamicImage;
class HomeRunEffectSpawner;

namespace engine {
class Material;
class TextureImage;
} // namespace engine

// What the menus tell of a home-run celebration or a ball trail.
struct CosmeticEffect {
    // The empty id is the default one, which everybody owns. Throws a LookupError for one without a visual.
    static CosmeticEffect Of(const GameServer::CosmeticsFunctions&, GameServer::CosmeticType, const std::string& id);

    // A localization term and not the text itself. The caption also derives the term of the
    // description from it.
    std::string nameLoc;
    std::string icon;
    bool isOwned = false;
    bool isActive = false;
};

// An effect's name and description, and the button that equips it.
class CosmeticEffectCaption : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(GameServer::CosmeticType, const std::string& id);

    Ref<Text> titleText;
    Ref<Text> descriptionText;
    Ref<Button> activeButton;
    Ref<Text> activeButtonText;

private:
    BOOST_DESCRIBE_CLASS(CosmeticEffectCaption, (Component),
                         (titleText, descriptionText, activeButton, activeButtonText), (), ())
};

// Plays a celebration over and over on the demo field, with the player's own cards.
class HomeRunEffectInfoScreen : public GameMenu<HomeRunEffectInfoScreen> {
public:
    static void Show(const std::string& homeRunKey);

    void ActivateButtonPressed();
    // Refused while the field is loading.
    void OnClosePressed();
    // Takes the same way out as the close button, so the field is unloaded first here too.
    void OnBackPressed() override { OnClosePressed(); }

    Ref<CosmeticEffectCaption> caption;
    Ref<TextureImage> sceneRender;
    Ref<SceneObject> loadingPanel;
    Ref<SceneObject> uiParticleSpawn;
    Ref<SceneObject> homeRunOverlayRoot;
    // Stands in for homeRunOverlay when the effect names no sprite.
    Ref<SceneObject> defaultHomeRunOverlay;
    Ref<DynamicImage> homeRunOverlay;
    Ref<SceneObject> batterTemplate;
    Ref<Material> playerUniform;
    // Seconds of rest between the end of one round and the start of the next.
    float delayBetweenCelebrations = 2;

private:
    using HomeRunEffect = HomeRunEffectTuning::HomeRunEffect;

    void OnFirstOpen() override;
    void OnClose() override;

    void Setup(const std::string& homeRunKey);
    Routine LoadSceneAndStartEffect(std::string visualKey);
    Routine LoopEffect(Ref<HomeRunEffectSpawner>, HomeRunEffect);
    Routine ShowBanner();
    Routine Celebrate(Ref<HomeRunEffectSpawner>, HomeRunEffect);
    Routine CloseScreen();

    std::string m_homeRunKey;
    Vector3 m_defaultHomeRunOverlayScale;
    // Runs from the accepted press until the screen closes. Setup stops it when the screen is
    // shown again in the meantime.
    RoutineHandle m_closing;
    // Ends once the loop has been started, so it holds up closing during the load but not during
    // the show.
    RoutineHandle m_loadingRoutine;
    RoutineHandle m_loopEffectRoutine;

    BOOST_DESCRIBE_CLASS(HomeRunEffectInfoScreen, (GameMenu),
                         (caption, sceneRender, loadingPanel, uiParticleSpawn, homeRunOverlayRoot,
                          defaultHomeRunOverlay, homeRunOverlay, batterTemplate, playerUniform,
                          delayBetweenCelebrations, ActivateButtonPressed, OnClosePressed),
                         (), ())
};

// Shows a trail through the display widget, which owns the loading and the loop. The screen
// therefore keeps only the handle of its closing routine, and that routine waits for the widget to
// unload.
class BallTrailEffectInfoScreen : public GameMenu<BallTrailEffectInfoScreen> {
public:
    static void Show(const std::string& effectKey);

    void ActivateButtonPressed();
    void OnClosePressed();
    void OnBackPressed() override { OnClosePressed(); }

    Ref<CosmeticEffectCaption> caption;
    Ref<BallTrailEffectDisplayWidget> ballTrailDisplay;

private:
    void Setup(const std::string& effectKey);
    Routine CloseScreen();

    std::string m_effectKey;
    RoutineHandle m_closing;

    BOOST_DESCRIBE_CLASS(BallTrailEffectInfoScreen, (GameMenu),
                         (caption, ballTrailDisplay, ActivateButtonPressed, OnClosePressed), (), ())
};
