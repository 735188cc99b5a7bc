#pragma once

#include "client/common/Singleton.h"
#include "engine/core/RectTransform.h"
#include "engine/data/Marks.h"

// Covers its target in every frame, wherever in the tree that is.
class RectTransformMatcher : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Without a target it stays as it is.
    void Match();

    static void MarkFields(Marks<RectTransformMatcher>&);

    Ref<RectTransform> target;

private:
    void OnUpdate() override { Match(); }

    virtual Ref<RectTransform> TargetTransform() const { return target; }

    BOOST_DESCRIBE_CLASS(RectTransformMatcher, (Component), (target), (), ())
};

// Covers one of the scene's reference areas.
class SpecialRectTransformMatcher : public RectTransformMatcher {
public:
    enum class RectType {
        XP_CURRENCY_BAR,
        SECONDARY_INFO,
        BOTTOM_MENU_BUTTON,
        RED_TITLE_BAR,
        WHOLE_SCREEN,
        WITHOUT_XP,
        WITHOUT_XP_BOTTOM,
        WITHOUT_XP_SECONDARY_BOTTOM,
        WITHOUT_XP_SECONDARY_TITLE_BOTTOM,
        WITHOUT_XP_SECONDARY,
        WITHOUT_XP_SECONDARY_TITLE,
    };
    BOOST_DESCRIBE_NESTED_ENUM(RectType, XP_CURRENCY_BAR, SECONDARY_INFO, BOTTOM_MENU_BUTTON, RED_TITLE_BAR,
                               WHOLE_SCREEN, WITHOUT_XP, WITHOUT_XP_BOTTOM, WITHOUT_XP_SECONDARY_BOTTOM,
                               WITHOUT_XP_SECONDARY_TITLE_BOTTOM, WITHOUT_XP_SECONDARY, WITHOUT_XP_SECONDARY_TITLE)

    static constexpr auto kMainField = "matchingRect";

    RectType matchingRect = RectType::XP_CURRENCY_BAR;

private:
    Ref<RectTransform> TargetTransform() const override;

    BOOST_DESCRIBE_CLASS(SpecialRectTransformMatcher, (RectTransformMatcher), (matchingRect), (), ())
};

// The areas into which the bars part the screen: its children, each named after its RectType.
class SpecialRectTransformReference : public Singleton<SpecialRectTransformReference> {
public:
    static constexpr bool kNeedsRect = true;

    // Empty when there is none.
    Ref<RectTransform> GetRequiredTransform(SpecialRectTransformMatcher::RectType) const;

    BOOST_DESCRIBE_CLASS(SpecialRectTransformReference, (Singleton<SpecialRectTransformReference>), (), (), ())
};

// Whenever it is resized, gives the target its own size with an adjustment, or else the forced one.
class MatchCurrentRectTransformToTarget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<RectTransform> target;
    bool matchWidth = false;
    float forceWidth = 0;
    float matchWidthAdjustment = 0;
    bool matchHeight = false;
    float forceHeight = 0;
    float matchHeightAdjustment = 0;

private:
    void OnRectResized() override;

    BOOST_DESCRIBE_CLASS(MatchCurrentRectTransformToTarget, (Component),
                         (target, matchWidth, forceWidth, matchWidthAdjustment, matchHeight, forceHeight,
                          matchHeightAdjustment),
                         (), ())
};
