#pragma once

#include "client/Prelude.h"
#include "client/ui/framework/GameMenuWidget.h"

class DynamicImage;

namespace engine {
class Graphic;
class Text;
} // namespace engine

// One player card. So far only its face, as a match shows it: that is the same whoever owns the card.
class CardDetailsWidget : public GameMenuWidget {
public:
    void SetupWidget(const std::string& cardId);

    static void MarkFields(Marks<CardDetailsWidget>&);

    Ref<DynamicImage> playerImage;
    // It takes the colour of the rarity.
    Ref<Graphic> frame;
    Ref<Text> playerNameText;
    Ref<Text> cardPositionText;

private:
    BOOST_DESCRIBE_CLASS(CardDetailsWidget, (GameMenuWidget), (playerImage, frame, playerNameText, cardPositionText),
                         (), ())
};
