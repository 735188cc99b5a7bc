/*
 * Supplies an asset and two components for the tests to load, copy and write. What
 * BOOST_DESCRIBE_CLASS lists can be named in JSON; the rest is state that the hooks set while a
 * test runs. Probe reports its hooks through Note, and TakeJournal hands these notes out in order.
 */
#pragma once

#include "engine/base/Error.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "tests/support/Stage.h"

#include <string>
#include <vector>

namespace engine {

class Prices : public Asset {
public:
    struct Row {
        std::string key;
        int price = 0;

        BOOST_DESCRIBE_CLASS(Row, (), (key, price), (), ())
    };

    void OnLoaded() override;
    void OnBeforeSave() override { ++saves; }

    std::vector<Row> rows;
    Ref<Object> other;
    int saves = 0;
    // Not described, so it is neither written nor copied; OnLoaded has to build it from rows.
    OrderedMap<std::string, int> byKey;

    BOOST_DESCRIBE_CLASS(Prices, (Asset), (rows, other, saves), (), ())
};

// Notes its hooks in the journal as "wake Name".
class Probe : public Component {
public:
    // Lets a template write "Probe": 5 for "Probe": {"number": 5}.
    static constexpr auto kMainField = "number";

    int number = 7;
    Color tint;
    Ref<SceneObject> object;
    Ref<Probe> peer;
    std::vector<Ref<Probe>> list;
    Ref<Prices> prices;
    ControlEvent<> onTap;
    // Unlike the count in Prices, this one is not described and so never reaches a file.
    int saves = 0;
    Vector3 positionAtWake;

    // Described like a field, so that an event in a template can name it as its "op".
    void Add(int amount) { number += amount; }
    void Clear() { number = 0; }

private:
    void OnLoaded() override { Note("loaded"); }
    void OnBeforeSave() override { ++saves; }
    void OnWake() override;
    void OnEnable() override { Note("enable"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Note(const std::string& hook) const;

    BOOST_DESCRIBE_CLASS(Probe, (Component), (number, tint, object, peer, list, prices, onTap, Add, Clear), (), ())
};

class Panel : public Component {
public:
    // An object that carries a Panel gets a rectangle even if no key asks for one.
    static constexpr bool kNeedsRect = true;

    ControlEvent<> onTap;

    BOOST_DESCRIBE_CLASS(Panel, (Component), (onTap), (), ())
};

// What the probes have noted since the last call.
std::vector<std::string> TakeJournal();

} // namespace engine
