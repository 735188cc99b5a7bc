#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

class BaseballPlayer;

// A card's figure, which shows how large a fielder it makes.
class FielderPegScript : public Component {
public:
    void Setup(const std::string& cardId, float initialScale);
    Tween StartPresentation(float targetScale, float dur);

    Ref<BaseballPlayer> baseballPlayer;
    Ref<Transform> mainFielderDisplay;

private:
    BOOST_DESCRIBE_CLASS(FielderPegScript, (Component), (baseballPlayer, mainFielderDisplay), (), ())
};
