#pragma once

#include "client/Prelude.h"
#include "engine/ui/LineLayout.h"

// Sets the children into cells of one size.
class vtGridLayoutGroup : public LayoutGroup {
public:
    enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
    BOOST_DESCRIBE_NESTED_ENUM(Corner, UpperLeft, UpperRight, LowerLeft, LowerRight)
    enum class StartAxis { Horizontal, Vertical };
    BOOST_DESCRIBE_NESTED_ENUM(StartAxis, Horizontal, Vertical)
    enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };
    BOOST_DESCRIBE_NESTED_ENUM(Constraint, Flexible, FixedColumnCount, FixedRowCount)

    Vector2 CellSize() const { return m_cellSize; }
    Vector2 Spacing() const { return m_spacing; }
    int ConstraintCount() const { return std::max(m_constraintCount, 1); }
    void SetCellSize(Vector2 size) { SetAndMarkLayout(m_cellSize, size); }
    void SetSpacing(Vector2 spacing) { SetAndMarkLayout(m_spacing, spacing); }
    void SetStartCorner(Corner corner) { SetAndMarkLayout(m_startCorner, corner); }
    void SetStartAxis(StartAxis axis) { SetAndMarkLayout(m_startAxis, axis); }
    void SetConstraint(Constraint constraint) { SetAndMarkLayout(m_constraint, constraint); }
    void SetConstraintCount(int count) { SetAndMarkLayout(m_constraintCount, count); }

    void Measure(Axis) override;
    void Place(Axis) override;

private:
    int ChildCount() const { return static_cast<int>(LaidOutChildren().size()); }
    // How many there is room for, by the constraint or else by the size.
    int CellsAlong(Axis) const;
    float LengthOf(int cells, Axis) const;
    void PlaceCells();

    Corner m_startCorner = Corner::UpperLeft;
    StartAxis m_startAxis = StartAxis::Horizontal;
    Vector2 m_cellSize{100, 100};
    Vector2 m_spacing;
    Constraint m_constraint = Constraint::Flexible;
    int m_constraintCount = 2;

    BOOST_DESCRIBE_CLASS(vtGridLayoutGroup, (LayoutGroup), (), (),
                         (m_startCorner, m_startAxis, m_cellSize, m_spacing, m_constraint, m_constraintCount))
};

// Sets the children side by side at their own sizes, and begins a new row when the next does not fit.
class FlowLayout : public LayoutGroup {
public:
    void Measure(Axis) override;
    void Place(Axis) override;

    Vector2 spacing;

private:
    struct Row {
        std::vector<Ref<RectTransform>> children;
        Vector2 size;
    };

    std::vector<Row> Rows() const;
    float HeightOf(const std::vector<Row>&) const;

    BOOST_DESCRIBE_CLASS(FlowLayout, (LayoutGroup), (spacing), (), ())
};

// Keeps its object from growing beyond a size. A limit that is not above 0 is none.
class RectSizeLimiter : public LayoutBehaviour, public LayoutController {
public:
    Vector2 MaxSize() const { return m_maxSize; }
    void SetMaxSize(Vector2 size) { SetAndMarkLayout(m_maxSize, size); }

    void Place(Axis) override;

private:
    void OnStart() override;

    // The size that the parent had at the start is added to the limit.
    bool m_widthRelativeToParent = false;
    bool m_heightRelativeToParent = false;
    Vector2 m_maxSize;
    Vector2 m_parentSize;

    BOOST_DESCRIBE_CLASS(RectSizeLimiter, (LayoutBehaviour), (), (),
                         (m_widthRelativeToParent, m_heightRelativeToParent, m_maxSize))
};
