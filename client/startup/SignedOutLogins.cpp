#include "client/common/NotYetBuilt.h"
#include "client/common/events/BootEvents.h"
#include "engine/core/Component.h"
#include "engine/core/RegisterClass.h"

// Answers the boot until FacebookManager and GooglePlayManager take its place in Managers.template.
class SignedOutLogins : public Component {
    void OnWake() override
    {
        EventManager::AddListener<GameEvents::PlatformLoginReadyEvent>(
            this, [](const GameEvents::PlatformLoginReadyEvent& ready) {
                NotYetBuilt("FacebookManager and GooglePlayManager");
                ready.FacebookAuthCallback(true, false);
                ready.GooglePlayAuthCallback(true, false);
            });
    }

    BOOST_DESCRIBE_CLASS(SignedOutLogins, (Component), (), (), ())
};

REGISTER_CLASS(SignedOutLogins);
