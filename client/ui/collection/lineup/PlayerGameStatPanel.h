/*
 * Declares the career table in two parts: a panel that is given a card id, and a row that shows
 * one label beside one value. The panel pushes finished text into its rows, which know nothing of
 * cards or stats.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"

namespace engine {
class Graphic;
class Text;
} // namespace engine

class ItemPanel;
class PlayerStatPresentation;

class PlayerGameStatRow : public Component {
public:
    static constexpr bool kNeedsRect = true;
    static void MarkFields(Marks<PlayerGameStatRow>&);

    void SetData(const std::string& label, const std::string& value);
    // Of its background.
    void SetRowActive(bool);
    void SetRowColour(Color);

    Ref<Text> labelText;
    Ref<Text> valueText;
    Ref<Graphic> rowBg;

private:
    BOOST_DESCRIBE_CLASS(PlayerGameStatRow, (Component), (labelText, valueText, rowBg), (), ())
};

// A card's career, on the mound or at the plate: the template PlayerGameStatPanel.
class PlayerGameStatPanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void SetCardId(const std::string& cardId);

    // Its items must carry a PlayerGameStatRow, because SetCardId asks for that component and uses
    // it at once.
    Ref<ItemPanel> statsPanel;
    Ref<PlayerStatPresentation> statPres;

private:
    BOOST_DESCRIBE_CLASS(PlayerGameStatPanel, (Component), (statsPanel, statPres), (), ())
};
