#pragma once

#include "engine/ui/LayoutGroup.h"

namespace engine {

// Sets the children side by side along one axis.
class LineLayout : public LayoutGroup {
public:
    float Spacing() const { return m_spacing; }
    void SetSpacing(float spacing) { SetAndMarkLayout(m_spacing, spacing); }
    // Whether the group sizes its children by their wishes. Otherwise they keep their own size.
    bool Controls(Axis axis) const { return axis == Axis::Horizontal ? m_controlWidth : m_controlHeight; }
    void SetControls(Axis, bool);
    // Whether every child counts as flexible, with a weight of at least 1.
    bool Expands(Axis axis) const { return axis == Axis::Horizontal ? m_expandWidth : m_expandHeight; }
    void SetExpands(Axis, bool);

    void Measure(Axis) override;
    void Place(Axis) override;

protected:
    explicit LineLayout(Axis along)
        : m_along(along)
    {}

private:
    struct Item {
        Ref<RectTransform> child;
        SizeWish wish;
    };

    std::vector<Item> Items(Axis) const;
    SizeWish Total(Axis, const std::vector<Item>&) const;
    void PlaceAlong(const std::vector<Item>&);
    void PlaceAcross(Axis, const std::vector<Item>&);
    void PlaceInCell(const Item&, Axis, float offset, float cellSize);

    float m_spacing = 0;
    bool m_controlWidth = false;
    bool m_controlHeight = false;
    bool m_expandWidth = false;
    bool m_expandHeight = false;

    Axis m_along;

    BOOST_DESCRIBE_CLASS(LineLayout, (LayoutGroup), (), (),
                         (m_spacing, m_controlWidth, m_controlHeight, m_expandWidth, m_expandHeight))
};

class RowLayout : public LineLayout {
public:
    RowLayout()
        : LineLayout(Axis::Horizontal)
    {}

private:
    BOOST_DESCRIBE_CLASS(RowLayout, (LineLayout), (), (), ())
};

class ColumnLayout : public LineLayout {
public:
    ColumnLayout()
        : LineLayout(Axis::Vertical)
    {}

private:
    BOOST_DESCRIBE_CLASS(ColumnLayout, (LineLayout), (), (), ())
};

} // namespace engine
