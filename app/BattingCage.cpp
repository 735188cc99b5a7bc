#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace engine;

namespace {

// The engine's own scene, with which the program starts: a ball is pitched and batted into a wall of doors, again and
// again. A tap or Space hurries the next pitch; Escape quits. It lies on the ball.
class BattingCage : public Component, public ContactListener {
public:
    Ref<Body> ball;
    Ref<Transform> mound;
    Ref<Transform> plate;
    Ref<Text> result;
    float pitchSeconds = 0.7f;
    // The most sideways, and the upward and forward speed of a hit.
    Vector3 hitVelocity{11, 8, 30};

private:
    void OnStart() override { StartRoutine(Practise()); }

    void OnUpdate() override
    {
        if (Input::WentDown(Key::Escape))
            Engine::Current().RequestQuit();
    }

    Routine Practise()
    {
        while (true) {
            ball->SetFrozen(true);
            ball->SetPosition(mound->Position());
            co_await Tweens::Move(ball->GetTransform(), plate->Position(), pitchSeconds).With(Ease::Linear);

            ball->SetFrozen(false);
            ball->SetVelocity({Random().Between(-hitVelocity.x, hitVelocity.x), hitVelocity.y, hitVelocity.z});
            const Stopwatch flight;
            co_await Until([&] { return flight.HasReached(2) || IsHurried(); });
        }
    }

    static bool IsHurried() { return Input::PrimaryPointer().pressed || Input::WentDown(Key::Space); }

    void OnTriggerEnter(const Contact& contact) override
    {
        // The swinging door meets the stopped ball again.
        if (ball->IsFrozen())
            return;
        ball->SetFrozen(true);
        result->SetText(contact.other->Name());
        Tweens::Scale(result->GetTransform(), 0, 0.3f).From().With(Ease::OutBack);
        Tweens::PunchScale(contact.other->GetTransform(), 0.4f, 0.5f);
        Log::Info(Format("The ball hits the door {0}", contact.other->Name()));
    }

    BOOST_DESCRIBE_CLASS(BattingCage, (Component), (ball, mound, plate, result, pitchSeconds, hitVelocity), (), ())
};

REGISTER_CLASS(BattingCage);

} // namespace
