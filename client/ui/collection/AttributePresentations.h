#pragma once

#include "client/Prelude.h"
#include "engine/core/RectTransform.h"
#include "engine/tween/Tween.h"

#include <optional>

namespace engine {
class Image;
class Text;
class TextureImage;
} // namespace engine

class FielderPegScript;
class NumericUpgrade;

// A picture of what a stat changes on the field, which grows from the old level to the new one.
class AttributeIncreasedPresentation : public Component {
public:
    static constexpr bool kNeedsRect = true;

    virtual void Setup(const std::string& /*cardId*/, int /*level*/, const NumericUpgrade&) {}
    virtual Tween StartPresentation(const std::string& /*cardId*/, int /*level*/, const NumericUpgrade&) { return {}; }

private:
    BOOST_DESCRIBE_CLASS(AttributeIncreasedPresentation, (Component), (), (), ())
};

class BattingIncreasedPresentation : public AttributeIncreasedPresentation {
public:
    void Setup(const std::string& cardId, int level, const NumericUpgrade&) override;
    Tween StartPresentation(const std::string& cardId, int level, const NumericUpgrade&) override;

    // Authored at the width of the largest door.
    Ref<RectTransform> hitWall;

private:
    Vector2 SizeAt(const std::string& cardId, int level);

    std::optional<Vector2> m_maxSize;

    BOOST_DESCRIBE_CLASS(BattingIncreasedPresentation, (AttributeIncreasedPresentation), (hitWall), (), ())
};

class FieldingIncreasedPresentation : public AttributeIncreasedPresentation {
public:
    void Setup(const std::string& cardId, int level, const NumericUpgrade&) override;
    Tween StartPresentation(const std::string& cardId, int level, const NumericUpgrade&) override;

    // A template with a camera of its own. Its copy stands in space, outside the screen, and shows as a picture.
    Ref<FielderPegScript> fielderPeg;
    Ref<TextureImage> figureImage;
    float minScale = 0.333f;
    float maxScale = 1;

private:
    void OnDisable() override;

    float ScaleAt(const std::string& cardId, int level) const;

    Ref<FielderPegScript> m_figure;

    BOOST_DESCRIBE_CLASS(FieldingIncreasedPresentation, (AttributeIncreasedPresentation),
                         (fielderPeg, figureImage, minScale, maxScale), (), ())
};

class PitchingIncreasedPresentation : public AttributeIncreasedPresentation {
public:
    void Setup(const std::string& cardId, int level, const NumericUpgrade&) override;
    Tween StartPresentation(const std::string& cardId, int level, const NumericUpgrade&) override;

    Ref<Image> pitchingTypeImage;
    Ref<Image> pitchingTypeShadowImage;
    Ref<Text> pitchingTypeText;

private:
    BOOST_DESCRIBE_CLASS(PitchingIncreasedPresentation, (AttributeIncreasedPresentation),
                         (pitchingTypeImage, pitchingTypeShadowImage, pitchingTypeText), (), ())
};

class AbilityIncreasedPresentation : public AttributeIncreasedPresentation {
public:
    void Setup(const std::string& cardId, int level, const NumericUpgrade&) override;
    Tween StartPresentation(const std::string& cardId, int level, const NumericUpgrade&) override;

    Ref<Image> abilityImage;
    Ref<Image> abilityShadowImage;

private:
    BOOST_DESCRIBE_CLASS(AbilityIncreasedPresentation, (AttributeIncreasedPresentation),
                         (abilityImage, abilityShadowImage), (), ())
};
