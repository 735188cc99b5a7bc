#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"
#include "engine/core/Object.h"

#include <optional>
#include <variant>

namespace engine {
class Sprite;
}

namespace Vantor::ScorcherCheats {

// How any control looks. Colours are "#a83293" or a name, and an empty one keeps the template's.
struct CommonAttributes {
    bool Enabled = true;
    std::string Color;
    std::string TextColor;
    bool DoubleWide = false;
};

struct CheatProperty {
    static constexpr float kUnset = -1;

    // The choices of an integer or a picture.
    std::optional<std::vector<std::string>> StringArrayProperty;
    // With both a number gets a slider.
    float MinValue = kUnset;
    float MaxValue = kUnset;
};

// What becomes of the text that an action answers, and the key of its button's picture.
struct CheatMethod {
    bool ShowText = false;
    bool UpdateLabel = false;
    std::string SpriteID;
};

// A gap across both columns.
struct Spacer {
    float Height = 0;
    std::string Header;
    CommonAttributes attributes;
};

struct CheatImage {
    int index = 0;
    Ref<Sprite> sprite;
};

template<class T>
struct CheatValue {
    std::function<T()> read;
    std::function<void(const T&)> write;
};

// One control of a page. An enumeration is an integer with its names as the choices.
struct CheatEntry {
    using Action = std::function<std::string()>;
    using Value = std::variant<CheatValue<bool>, CheatValue<int>, CheatValue<float>, CheatValue<std::string>,
                               CheatValue<CheatImage>>;

    CheatEntry(std::string name, std::function<void()>, CommonAttributes = {});
    CheatEntry(std::string name, Action, CommonAttributes, CheatMethod);
    CheatEntry(std::string name, Value, CommonAttributes = {}, CheatProperty = {});

    CheatEntry Below(Spacer) &&;

    std::string name;
    CommonAttributes attributes;
    std::optional<Spacer> spacer;
    // A button has an action, and every other control a value.
    Action action;
    CheatMethod method;
    std::optional<Value> value;
    CheatProperty property;
};

// A page of the cheat window, whose tab has the name of its asset.
class Cheat : public Asset {
public:
    // In the order of their controls. Asked anew whenever the page is built.
    virtual std::vector<CheatEntry> Entries() = 0;

    bool Enabled = true;

private:
    BOOST_DESCRIBE_CLASS(Cheat, (Asset), (Enabled), (), ())
};

// For a page whose values change by themselves.
class ICheatUiRefresher {
public:
    Event<Ref<Cheat>> NeedsRefresh;

protected:
    ~ICheatUiRefresher() = default;
};

// "AddCoins" gives "Add Coins".
std::string InsertSpacesBetweenCaps(std::string_view);

} // namespace Vantor::ScorcherCheats
