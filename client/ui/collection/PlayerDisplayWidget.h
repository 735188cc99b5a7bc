#pragma once

#include "client/ui/framework/GameMenuWidget.h"
#include "engine/data/Marks.h"

class ProfilePicture;

// The player's picture in its frame.
class PlayerDisplayWidget : public GameMenuWidget {
public:
    static void MarkFields(Marks<PlayerDisplayWidget>&);

    void Setup();

    Ref<ProfilePicture> profilePicture;
    bool isLocalPlayer = true;

private:
    void OnOpen() override { Setup(); }
    void OnRefresh() override { Setup(); }

    BOOST_DESCRIBE_CLASS(PlayerDisplayWidget, (GameMenuWidget), (profilePicture, isLocalPlayer), (), ())
};
