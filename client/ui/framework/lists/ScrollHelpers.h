#pragma once

#include "client/Prelude.h"
#include "engine/controls/ScrollView.h"
#include "engine/data/Marks.h"

#include <vector>

class AnimationCurveAsset;
class ProgressText;

namespace engine {
class PageSnap;
} // namespace engine

class vtScrollRect : public ScrollView {
public:
    float desktopScrollSensitivity = 150;

private:
    void OnWake() override;

    BOOST_DESCRIBE_CLASS(vtScrollRect, (ScrollView), (desktopScrollSensitivity), (), ())
};

// A gesture that begins across its own direction goes to the scroll view around it: the one named, or else the next one
// above.
class ScrollRectNested : public vtScrollRect {
public:
    void OnPotentialDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;

    static void MarkFields(Marks<ScrollRectNested>&);

    Ref<ScrollView> parentScrollRect;

private:
    Ref<ScrollView> Outer() const;

    bool m_routeToParent = false;

    BOOST_DESCRIBE_CLASS(ScrollRectNested, (vtScrollRect), (parentScrollRect), (), ())
};

class ScrollResetToTop : public Component {
public:
    void ResetPosition();

private:
    void OnStart() override { ResetPosition(); }

    Ref<ScrollView> m_scrollRect;
    // 1 is the top.
    int m_resetPosition = 1;

    BOOST_DESCRIBE_CLASS(ScrollResetToTop, (Component), (ResetPosition), (), (m_scrollRect, m_resetPosition))
};

// Beside a scroll view: the item nearest to its middle grows as it comes nearer.
class ScrollRectScaleCenterItem : public Component {
public:
    static void MarkFields(Marks<ScrollRectScaleCenterItem>&);

    float scaleStart = 0.9f;
    float scaleTarget = 1;
    // From nearness to growth. Without one, the square.
    Ref<AnimationCurveAsset> scaleCurve;

private:
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ScrollRectScaleCenterItem, (Component), (scaleStart, scaleTarget, scaleCurve), (), ())
};

// "2/5"
class ScrollSnapProgressText : public Component {
public:
    Ref<ProgressText> progressText;
    Ref<PageSnap> scrollSnap;

private:
    void OnStart() override;

    void OnPageChanged(int page);

    BOOST_DESCRIBE_CLASS(ScrollSnapProgressText, (Component), (progressText, scrollSnap), (), ())
};
