#include "client/audio/AudioManagerBehaviour.h"
#include "client/audio/GameplayAudioEvents.h"
#include "client/session/Tuning.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/device/Input.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/Shader.h"
#include "engine/text/TextRenderer.h"
#include "engine/tween/Tweens.h"

using namespace engine;

namespace {

constexpr float kPitchSeconds = 0.8f;
constexpr float kSwingSeconds = 0.1f;
constexpr float kFlightSeconds = 0.9f;
constexpr float kPauseSeconds = 1.6f;
constexpr float kBallOutlinePixels = 4;
constexpr Vector3 kContact{0, 0.15f, -0.7f};

// The program starts with this until the client boots: a ball is pitched and batted into one of the doors, again and
// again. A tap or Space hurries the next pitch; Escape quits.
class Exhibition : public Component {
public:
    Ref<Trail> ball;
    Ref<Transform> throwingArm;
    Ref<Transform> bat;
    Ref<Transform> batter;
    Ref<Particles> dust;
    Ref<Particles> confetti;
    Ref<Particles> fireworks;
    Ref<SceneObject> doors;

private:
    void OnStart() override
    {
        Tuning::Init();
        m_sounds = Tuning::gameplayAudioEvents();
        AudioManagerBehaviour::InitializeMasterBank();
        AudioManagerBehaviour::InitializeSecondaryBanks();
        AudioManagerBehaviour::PlayEventOnce("event:/Music/Match");
        AudioManagerBehaviour::PlayEventOnce("event:/SoundEffects/Crowd/Ambience");
        GlobalShaderValues().SetFloat(Shader::kOutlineWidth, kBallOutlinePixels);
        StartRoutine(Play());
    }

    void OnUpdate() override
    {
        if (Input::WentDown(Key::Escape))
            Engine::Current().RequestQuit();
    }

    Routine Play()
    {
        const Vector3 hand = ball->GetTransform()->Position();
        while (true) {
            ball->GetTransform()->SetPosition(hand);
            ball->Clear();
            co_await Pitch();

            const auto& row = doors->ChildList();
            const Ref<SceneObject> door = row[Random().Integer(0, static_cast<int>(row.size()))];
            co_await Hit(door->GetTransform()->Position());
            Score(door);

            const Stopwatch pause;
            co_await Until([&] { return pause.HasReached(kPauseSeconds) || IsHurried(); });
        }
    }

    Routine Pitch()
    {
        co_await Tweens::RotateLocal(throwingArm, {60, 0, -100}, 0.4f);
        Tweens::RotateLocal(throwingArm, {}, 0.2f);
        Tweens::RotateLocal(bat, {0, 90, -90}, kPitchSeconds / 2);
        co_await Tweens::Move(ball->GetTransform(), kContact, kPitchSeconds).With(Ease::Linear);
    }

    Routine Hit(Vector3 target)
    {
        Tweens::RotateLocal(bat, {0, -60, -90}, kSwingSeconds);
        Tweens::PunchRotation(batter, {0, -50, 0}, 0.5f, 2);
        dust->Play();
        m_sounds->ballHitGen.Play();
        co_await Tweens::Jump(ball->GetTransform(), target, 0.4f, 1, kFlightSeconds);
    }

    void Score(Ref<SceneObject> door)
    {
        const std::string& label = door->GetComponentInChildren<TextRenderer>()->GetText();
        Log::Info(Format("The ball hits the door {0}", label));
        Tweens::PunchScale(door->GetTransform(), 0.3f, 0.5f);
        if (label == "OUT") {
            m_sounds->doorHitOut.Play();
            m_sounds->crowdOutHome.Play();
            return;
        }
        (label == "HR" ? m_sounds->doorHRGenHome : m_sounds->doorHitSingle).Play();
        (label == "HR" ? m_sounds->crowdHitHRHome : m_sounds->crowdHitSingleHome).Play();
        confetti->GetTransform()->SetPosition(door->GetTransform()->Position());
        confetti->Play();
        Tweens::JumpLocal(batter, {}, 0.15f, 2, 0.7f);
        if (label == "HR")
            fireworks->Play();
    }

    static bool IsHurried() { return Input::PrimaryPointer().pressed || Input::WentDown(Key::Space); }

    Ref<GameplayAudioEvents> m_sounds;

    BOOST_DESCRIBE_CLASS(Exhibition, (Component), (ball, throwingArm, bat, batter, dust, confetti, fireworks, doors),
                         (), ())
};

REGISTER_CLASS(Exhibition);

} // namespace
