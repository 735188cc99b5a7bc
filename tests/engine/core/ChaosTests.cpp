#include "engine/core/RectTransform.h"
#include "engine/core/Scene.h"
#include "engine/math/RandomGenerator.h"
#include "tests/support/Soak.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Does random things to random objects, from wherever the engine calls client code.
class Chaos {
public:
    explicit Chaos(int seed)
        : m_random(seed)
    {}

    void Strike();

    int strikesLeft = 0;
    int awake = 0;
    int enabled = 0;
    int locals = 0;

private:
    template<class T>
    Ref<T> Any(std::vector<Ref<T>>& all)
    {
        std::erase(all, nullptr);
        return all.empty() ? nullptr : all[m_random.Integer(0, static_cast<int>(all.size()))];
    }

    bool Toss() { return m_random.Integer(0, 3) > 0; }
    void Grow(Ref<SceneObject> parent);

    RandomGenerator m_random;
    std::vector<Ref<SceneObject>> m_objects;
    std::vector<Ref<class Witness>> m_witnesses;
    RoutineHandle m_lastRoutine;
};

// Checks that its hooks come in a lawful order.
class Witness : public Component {
public:
    explicit Witness(Chaos& chaos)
        : m_chaos(chaos)
    {}

    Routine Work(RoutineHandle awaited)
    {
        const Local local(*this);
        m_chaos.Strike();
        co_await Step();
        co_await awaited;
        co_await EndOfFrame{};
        m_chaos.Strike();
    }

private:
    enum class Phase { Asleep, Disabled, Enabled, Destroyed };

    struct Local {
        explicit Local(Witness& of)
            : witness(of)
        {
            ++witness.m_chaos.locals;
        }

        ~Local()
        {
            --witness.m_chaos.locals;
            witness.m_chaos.Strike();
        }

        Witness& witness;
    };

    Routine Step()
    {
        const Local local(*this);
        co_await NextFrame{};
        EXPECT_TRUE(IsAlive());
        m_chaos.Strike();
    }

    void Pass(Phase from, Phase to)
    {
        EXPECT_EQ(std::exchange(m_phase, to), from);
        m_chaos.awake += (from == Phase::Asleep) - (to == Phase::Destroyed);
        m_chaos.enabled += (to == Phase::Enabled) - (from == Phase::Enabled);
        m_chaos.Strike();
    }

    void OnWake() override { Pass(Phase::Asleep, Phase::Disabled); }
    void OnEnable() override { Pass(Phase::Disabled, Phase::Enabled); }
    void OnStart() override { Pass(Phase::Enabled, Phase::Enabled); }
    void OnRectResized() override { Pass(Phase::Enabled, Phase::Enabled); }
    void OnChildrenChanged() override { Pass(Phase::Enabled, Phase::Enabled); }
    void OnParentChanged() override { Pass(Phase::Enabled, Phase::Enabled); }
    void OnDisable() override { Pass(Phase::Enabled, Phase::Disabled); }
    void OnDestroy() override { Pass(Phase::Disabled, Phase::Destroyed); }

    void OnUpdate() override
    {
        EXPECT_TRUE(IsActiveAndEnabled());
        Pass(Phase::Enabled, Phase::Enabled);
    }

    Chaos& m_chaos;
    Phase m_phase = Phase::Asleep;
};

void Chaos::Grow(Ref<SceneObject> parent)
{
    const Ref<SceneObject> object = SceneObject::CreateDormant("o", TransformKind::Rect);
    object->GetRectTransform()->SetAnchorMax({1, 1});
    m_objects.push_back(object);
    m_witnesses.push_back(object->AddComponent<Witness>(*this));
    m_witnesses.push_back(object->AddComponent<Witness>(*this));
    object->SetParent(parent);
}

void Chaos::Strike()
{
    if (strikesLeft == 0 || !Toss())
        return;
    --strikesLeft;

    const Ref<SceneObject> object = Any(m_objects);
    const Ref<SceneObject> other = Toss() ? Any(m_objects) : nullptr;
    const Ref<Witness> witness = Any(m_witnesses);
    const Ref<Witness> runner = Any(m_witnesses);
    if (!object || !witness || m_random.Integer(0, 4) == 0)
        return Grow(other);

    const auto move = [&] {
        if (!other || !other->IsInside(*object))
            object->SetParent(other);
    };
    const auto start = [&] {
        if (runner->Owner()->IsActiveInHierarchy() && !runner->IsBeingDestroyed())
            m_lastRoutine = runner->StartRoutine(witness->Work(m_lastRoutine));
    };
    const std::function<void()> strikes[] = {
        move,
        move,
        start,
        start,
        [&] { object->SetActive(Toss()); },
        [&] { witness->SetEnabled(Toss()); },
        [&] { Toss() ? object->Destroy() : object->DestroyNow(); },
        [&] { Toss() ? witness->Destroy() : witness->DestroyNow(); },
        [&] { m_witnesses.push_back(object->AddComponent<Witness>(*this)); },
        [&] { Toss() ? m_lastRoutine.Stop() : witness->StopAllRoutines(); },
        [&] { witness->CallLater(0, [this] { Strike(); }); },
        [&] { Toss() ? object->KeepAcrossScenes() : void(Scenes::Replace("Next")); },
    };
    strikes[m_random.Integer(0, std::ssize(strikes))]();
}

TEST(ChaosSoak, WhateverHooksDoAllThatBeginsAlsoEndsInOrder)
{
    for (int seed = 0; seed < SoakCount(400) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Chaos chaos(seed);
        {
            Stage stage;
            for (int frame = 0; frame < 20; ++frame) {
                chaos.strikesLeft = 40;
                chaos.Strike();
                stage.Frame();
            }
            chaos.strikesLeft = 40;
        }
        EXPECT_EQ(chaos.awake, 0);
        EXPECT_EQ(chaos.enabled, 0);
        EXPECT_EQ(chaos.locals, 0);
    }
}

} // namespace
} // namespace engine
