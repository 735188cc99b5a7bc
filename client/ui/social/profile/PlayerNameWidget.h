#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"

namespace engine {
class Text;
}

// A team's name. That of a season-pass holder has its own colour and a sheen.
class PlayerNameWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // Tags in the name show as they are written.
    void SetName(const std::string& name, bool hasSeasonPass);
    const std::string& GetName() const { return m_name; }
    // For names without the pass.
    void OverrideBaseColor(Color);

    static void MarkFields(Marks<PlayerNameWidget>&);

    Ref<Text> playerName;
    Ref<SceneObject> sheen;

private:
    void ShowSheen();

    std::string m_name;
    bool m_hasSeasonPass = false;
    std::optional<Color> m_startingColor;
    std::optional<float> m_startingOutlineAlpha;

    BOOST_DESCRIBE_CLASS(PlayerNameWidget, (Component), (playerName, sheen), (), ())
};
