/*
 * Plain holders of authored data, with small helpers for reading them. Each type names its fields
 * in BOOST_DESCRIBE_CLASS, so a field that is added, renamed or removed must be changed there too.
 * The setters and public fields take values as they are, without checking them.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/core/Object.h"
#include "engine/math/Curve.h"

#include <string>
#include <vector>

// Small values that tuning assets and components carry.

class SceneReference {
public:
    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    const std::string& Path() const { return m_Path; }
    void SetPath(std::string path) { m_Path = std::move(path); }
    int BuildIndex() const { return m_BuildIndex; }
    void SetBuildIndex(int index) { m_BuildIndex = index; }
    // Index 0 counts as in the build, and a new reference starts with it; a negative index means
    // it is not.
    bool IsInBuild() const { return m_BuildIndex >= 0; }

private:
    std::string m_Name;
    std::string m_Path;
    int m_BuildIndex = 0;

    // The four lists are bases, then public, protected and private members, so a field that
    // changes its access must move to another list.
    BOOST_DESCRIBE_CLASS(SceneReference, (), (), (), (m_Name, m_Path, m_BuildIndex))
};

struct HorizontalBoolList {
    // This vector packs its elements, so indexing it gives a proxy and not a bool&.
    std::vector<bool> values;

    BOOST_DESCRIBE_CLASS(HorizontalBoolList, (), (values), (), ())
};

struct HorizontalStringList {
    // The last value holds for every later index; without any it is the empty text.
    std::string GetValueAt(int index) const;
    void SetName(std::string newName) { name = std::move(newName); }

    std::vector<std::string> values;
    std::string name;

    BOOST_DESCRIBE_CLASS(HorizontalStringList, (), (values, name), (), ())
};

struct MinMaxRange {
    // From the general generator, with both ends.
    float GetRandomValue() const;
    // Negative when minRange is above maxRange, as nothing here puts the two in order.
    float Length() const { return maxRange - minRange; }

    float minRange = 0;
    float maxRange = 0;

    BOOST_DESCRIBE_CLASS(MinMaxRange, (), (minRange, maxRange), (), ())
};

class AnimationCurveAsset : public Asset {
public:
    float Evaluate(float time) const { return animationCurve.ValueAt(time); }

    Curve animationCurve;

    BOOST_DESCRIBE_CLASS(AnimationCurveAsset, (Asset), (animationCurve), (), ())
};
