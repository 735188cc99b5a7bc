/*
 * Groups the timings of in-game and tutorial animations into small records with non-zero defaults.
 * Two records gather the rest: GameAnimationSpeedData holds the in-game ones and
 * TutorialAnimationSpeedData those of the tutorial, each in a Section started with kNew. The
 * records hold numbers only, and playing the animations is left to the code that reads them. Some
 * names are aliases of another record and so share its fields and defaults, though each has a
 * Section of its own.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// The timing records of GameTuningData, which names them as its own.
struct GameAnimationTuning {
    struct ScoreScreenData {
        float PopIn = 1;
        float TimeShown = 1;
        float PopOut = 1;
        // A count, not a time: the one int among the floats, and its default is 10 where the times
        // have 1.
        int PulseCount = 10;
        float PulseTime = 1;
    };

    // If the three phases follow one another, the defaults add up to 0.25 + 1.5 + 0.25 = 2, with
    // most of it spent at rest.
    struct RewardToastData {
        float PopIn = 0.25f;
        float TimeShown = 1.5f;
        float PopOut = 0.25f;
    };

    struct SwapSideData {
        float SlideIn = 1;
        float AnimationSpeed = 1;
        float SlideOut = 1;
    };

    struct AbilityPopupData {
        float SlideIn = 1;
        float TimeShown = 1;
        float SlideOut = 1;
    };

    // Three of these are speeds and one is a time: a larger speed shortens the animation, while a
    // larger TimeBetweenDoors lengthens it.
    struct WallResetData {
        float JumpSpeed = 1;
        float SpinSpeed = 1;
        float TimeBetweenDoors = 1;
        float ClearSpeed = 1;
    };

    struct RampsData {
        float Popup = 1;
        float Popdown = 1;
    };

    // Also used under the name BonusPitchPopupData, so a changed field or default here reaches the
    // bonus pitch popup as well.
    struct HomerunsData {
        float Popup = 1;
        float TimeShown = 1;
        float Popout = 1;
    };

    using BonusPitchPopupData = HomerunsData;

    // A Section added here needs kNew like its neighbours to start out in the same way, and a
    // place in the description below.
    struct GameAnimationSpeedData {
        Section<ScoreScreenData> ScoreScreen = kNew;
        Section<RewardToastData> RewardToast = kNew;
        Section<SwapSideData> SwapSide = kNew;
        Section<AbilityPopupData> AbilityPopup = kNew;
        Section<WallResetData> WallReset = kNew;
        Section<RampsData> Ramps = kNew;
        Section<HomerunsData> HomeRuns = kNew;
        // Same type as HomeRuns but a separate Section, so the two can hold different numbers.
        Section<BonusPitchPopupData> BonusPitchPopup = kNew;
    };

    struct MascotAnimationData {
        float ImageFadeDuration = 1;
        float ImageSlideDuration = 1;
        float TextFadeInDuration = 1;
        float TextFadeOutDuration = 1;
    };

    // Shared by three sections through its aliases. Overloads and specialisations cannot tell them
    // apart, since an alias is not a new type.
    struct HighlightData {
        float FadeInDuration = 1;
        float FadeOutDuration = 1;
    };

    using UIHighlightData = HighlightData;
    using TapToContinueData = HighlightData;

    struct HitPanelPresentationData {
        float TextHideDelay = 1;
        float DelayBeforeContinuePrompt = 1;
    };

    struct IntroData {
        float DelayBeforeText = 1;
        float TextHideDelay = 1;
        float DelayBeforeContinuePrompt = 1;
    };

    struct PracticeSwingData {
        float DelayBeforeText = 1;
        float TextHideDelay = 1;
    };

    // Repeats the fields of IntroData and adds DelayBeforePitch; the two are separate types, so a
    // change to one is not carried over.
    struct PracticeHitsData {
        float DelayBeforeText = 1;
        float TextHideDelay = 1;
        float DelayBeforeContinuePrompt = 1;
        float DelayBeforePitch = 1;
    };

    struct AvoidRedIntroData {
        float DelayBeforeWellDoneText = 1;
        float WellDoneTextHideDelay = 1;
        float DelayBeforeAvoidText = 1;
        float AvoidTextHideDelay = 1;
        float DelayBeforeNextSection = 1;
    };

    // The arrow's defaults add up to 1 + 1 + 1 = 3 for fading in, showing and fading out, if they
    // run in turn. HitToRightData is this same type.
    struct HitToLeftData {
        float TextHideDelay = 1;
        float DelayBeforeGuide = 1;
        float ArrowFadeInDuration = 1;
        float ShowArrowDuration = 1;
        float ArrowFadeOutDuration = 1;
        float DelayBeforePitch = 1;
    };

    using HitToRightData = HitToLeftData;

    // Two texts, each with a delay before it shows and one before it is hidden, then a last delay:
    // five steps of 1 make 5 if they run in turn.
    struct OutroData {
        float DelayBeforeFirstText = 1;
        float FirstTextHideDelay = 1;
        float DelayBeforeSecondText = 1;
        float SecondTextHideDelay = 1;
        float DelayBeforeEnd = 1;
    };

    struct TutorialAnimationSpeedData {
        Section<MascotAnimationData> MascotAnimation = kNew;
        Section<TapToContinueData> TapToContinue = kNew;
        Section<HighlightData> Highlight = kNew;
        Section<UIHighlightData> UIHighlight = kNew;
        Section<HitPanelPresentationData> HitPanelPresentation = kNew;
        Section<IntroData> Intro = kNew;
        Section<PracticeSwingData> PracticeSwing = kNew;
        Section<PracticeHitsData> PracticeHits = kNew;
        Section<AvoidRedIntroData> AvoidRedIntro = kNew;
        Section<HitToLeftData> HitToLeft = kNew;
        Section<HitToRightData> HitToRight = kNew;
        Section<OutroData> Outro = kNew;
    };
};

// The aliases have no entry of their own: each is the same type as its target, and describing a
// type twice would not compile.
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::ScoreScreenData, (), (PopIn, TimeShown, PopOut, PulseCount, PulseTime))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::RewardToastData, (), (PopIn, TimeShown, PopOut))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::SwapSideData, (), (SlideIn, AnimationSpeed, SlideOut))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::AbilityPopupData, (), (SlideIn, TimeShown, SlideOut))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::WallResetData, (), (JumpSpeed, SpinSpeed, TimeBetweenDoors, ClearSpeed))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::RampsData, (), (Popup, Popdown))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::HomerunsData, (), (Popup, TimeShown, Popout))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::GameAnimationSpeedData, (),
                      (ScoreScreen, RewardToast, SwapSide, AbilityPopup, WallReset, Ramps, HomeRuns, BonusPitchPopup))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::MascotAnimationData, (),
                      (ImageFadeDuration, ImageSlideDuration, TextFadeInDuration, TextFadeOutDuration))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::HighlightData, (), (FadeInDuration, FadeOutDuration))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::HitPanelPresentationData, (), (TextHideDelay, DelayBeforeContinuePrompt))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::IntroData, (), (DelayBeforeText, TextHideDelay, DelayBeforeContinuePrompt))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::PracticeSwingData, (), (DelayBeforeText, TextHideDelay))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::PracticeHitsData, (),
                      (DelayBeforeText, TextHideDelay, DelayBeforeContinuePrompt, DelayBeforePitch))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::AvoidRedIntroData, (),
                      (DelayBeforeWellDoneText, WellDoneTextHideDelay, DelayBeforeAvoidText, AvoidTextHideDelay,
                       DelayBeforeNextSection))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::HitToLeftData, (),
                      (TextHideDelay, DelayBeforeGuide, ArrowFadeInDuration, ShowArrowDuration, ArrowFadeOutDuration,
                       DelayBeforePitch))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::OutroData, (),
                      (DelayBeforeFirstText, FirstTextHideDelay, DelayBeforeSecondText, SecondTextHideDelay,
                       DelayBeforeEnd))
BOOST_DESCRIBE_STRUCT(GameAnimationTuning::TutorialAnimationSpeedData, (),
                      (MascotAnimation, TapToContinue, Highlight, UIHighlight, HitPanelPresentation, Intro,
                       PracticeSwing, PracticeHits, AvoidRedIntro, HitToLeft, HitToRight, Outro))

} // namespace GameServer
