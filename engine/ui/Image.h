#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

#include <boost/describe/enum.hpp>

namespace engine {

class Sprite;

BOOST_DEFINE_ENUM_CLASS(ImageType, Simple, Sliced, Tiled, Filled)
BOOST_DEFINE_ENUM_CLASS(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)

// Shows a sprite. Without one it draws nothing, but still takes touches.
class Image : public Graphic, public LayoutSource {
public:
    static constexpr auto kMainField = "sprite";

    // Those that were built with a sprite that had no texture yet. Each is built again when it comes, unless a loader
    // has taken it off this list.
    static std::vector<Ref<Image>>& WaitingForTexture();

    Ref<Sprite> GetSprite() const { return m_sprite; }
    void SetSprite(Ref<Sprite>);
    // Shows in place of the sprite while it is set.
    Ref<Sprite> OverrideSprite() const { return m_overrideSprite; }
    void SetOverrideSprite(Ref<Sprite>);
    Ref<Sprite> ShownSprite() const { return m_overrideSprite ? m_overrideSprite : m_sprite; }
    Ref<Texture> ShownTexture() const override;
    bool IsDrawn() const override { return static_cast<bool>(ShownSprite()); }

    // A sliced image is nine quads, column by column from the bottom left; one quad if its sprite has no border.
    ImageType GetType() const { return m_type; }
    void SetType(ImageType);
    // For simple and filled images.
    bool KeepsAspect() const { return m_keepAspect; }
    void SetKeepAspect(bool keep) { SetAndMarkMesh(m_keepAspect, keep); }
    // For sliced and tiled images.
    bool FillsCenter() const { return m_fillCenter; }
    void SetFillCenter(bool fill) { SetAndMarkMesh(m_fillCenter, fill); }

    FillMethod GetFillMethod() const { return m_fillMethod; }
    void SetFillMethod(FillMethod method) { SetAndMarkMesh(m_fillMethod, method); }
    float FillAmount() const { return m_fillAmount; }
    // Clamped to 0 … 1. Not a number, as from a target of 0, is empty.
    void SetFillAmount(float amount) { SetAndMarkMesh(m_fillAmount, amount > 0 ? Clamp01(amount) : 0); }
    // Where the filling starts. Horizontal: left, right. Vertical: bottom, top. Radial90: the corners, clockwise from
    // the bottom left. Radial180: the edges, clockwise from the bottom. Radial360: bottom, right, top, left.
    int FillOrigin() const { return m_fillOrigin; }
    void SetFillOrigin(int origin) { SetAndMarkMesh(m_fillOrigin, origin); }
    bool FillsClockwise() const { return m_fillClockwise; }
    void SetFillClockwise(bool clockwise) { SetAndMarkMesh(m_fillClockwise, clockwise); }

    // Pixels of the sprite for each unit of the rectangle.
    float PixelsPerUnit() const;

    SizeWish Wish(Axis) const override;
    // The background of a row or a column must not decide its size.
    int LayoutPriority() const override { return -1; }

protected:
    void BuildMesh(VertexList&) override;

private:
    void ChangeSprite(Ref<Sprite>& field, Ref<Sprite>);

    Ref<Sprite> m_sprite;
    Ref<Sprite> m_overrideSprite;
    ImageType m_type = ImageType::Simple;
    bool m_keepAspect = false;
    bool m_fillCenter = true;
    FillMethod m_fillMethod = FillMethod::Radial360;
    float m_fillAmount = 1;
    int m_fillOrigin = 0;
    bool m_fillClockwise = true;

    BOOST_DESCRIBE_CLASS(Image, (Graphic), (), (),
                         (m_sprite, m_overrideSprite, m_type, m_keepAspect, m_fillCenter, m_fillMethod, m_fillAmount,
                          m_fillOrigin, m_fillClockwise))
};

} // namespace engine
