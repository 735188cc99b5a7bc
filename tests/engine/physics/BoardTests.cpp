#include "engine/core/Clock.h"
#include "engine/core/RectTransform.h"
#include "engine/math/StandardGenerator.h"
#include "engine/physics/FlatCollider.h"
#include "engine/physics/StrayBallRescue.h"
#include "tests/engine/physics/Playground.h"

#include <set>

namespace engine {
namespace {

using testing::ElementsAre;

// 1000 × 1600 units around its centre, drawn at half size: walls at the sides and five targets along the top.
class Board {
public:
    Board()
    {
        m_root->GetRectTransform()->SetSizeDelta({1000, 1600});
        m_root->GetTransform()->SetLocalPosition({540, 960, 0});
        m_root->GetTransform()->SetLocalScale({0.5f, 0.5f, 0.5f});
        for (const float x : {-550.f, 550.f})
            Put<BoxArea>("wall", {x, 0})->size = {100, 1600};

        const Ref<SceneObject> targets = SceneObject::Create("targets", m_root);
        for (int i = 0; i < 5; ++i) {
            const Ref<BoxArea> target = Put<BoxArea>("target " + std::to_string(i), {i * 200.f - 400, 750});
            target->size = {200, 100};
            target->isTrigger = true;
            target->Owner()->SetParent(targets);
        }

        const Ref<CircleArea> circle = Put<CircleArea>("ball", {0, -700});
        circle->radius = 20;
        circle->GetTransform()->SetLocalPosition({0, -700, 30});
        ball = circle->Owner()->AddComponent<FlatBody>();
        log = circle->Owner()->AddComponent<ContactLog>();
        const auto rescue = circle->Owner()->AddComponent<StrayBallRescue>();
        rescue->board = m_root->GetRectTransform();
        rescue->targets = targets;
        circle->onTriggerEnter.Add([this](const Contact& contact) { OnEnter(*contact.other); });
    }

    Ref<Collider> AddPeg(std::string name, Vector2 position)
    {
        const Ref<CapsuleArea> peg = Put<CapsuleArea>(std::move(name), position);
        peg->isTrigger = true;
        return peg;
    }

    Ref<FlatBody> ball;
    Ref<ContactLog> log;
    std::function<void(Collider&)> onPeg = [](Collider&) {};
    std::string prize;

private:
    template<class Area>
    Ref<Area> Put(std::string name, Vector2 position)
    {
        const Ref<SceneObject> object = SceneObject::Create(std::move(name), m_root, TransformKind::Rect);
        object->GetRectTransform()->SetAnchoredPosition(position);
        return object->AddComponent<Area>();
    }

    void OnEnter(Collider& other)
    {
        if (!other.Name().starts_with("target"))
            return onPeg(other);
        if (prize.empty())
            prize = other.Name();
        ball->SetVelocity({});
    }

    Ref<SceneObject> m_root = SceneObject::Create("board", {}, TransformKind::Rect);
};

std::pair<std::string, std::vector<Vector3>> PlaySeededGame(int seed, float step)
{
    Stage stage;
    Clock::SetPhysicsStep(step);
    StandardGenerator generator(seed);
    const auto between = [&](float most) { return static_cast<float>(generator.NextDouble() * 2 - 1) * most; };
    Board board;
    for (int i = 0; i < 40; ++i)
        board.AddPeg("peg", {between(450), between(500)});
    board.onPeg = [&](Collider& peg) {
        peg.SetEnabled(false);
        board.ball->SetVelocity({});
        board.ball->AddImpulse(Rotated({0, 800}, between(70)));
    };
    board.ball->AddImpulse(Rotated({0, 800}, between(60)));
    EXPECT_TRUE(stage.RunUntil([&] { return !board.prize.empty(); }, 9));
    EXPECT_THAT(board.log->lines, testing::Contains("enter peg"));
    return {board.prize, board.log->places};
}

TEST(Board, ASeededGameEndsInTheSamePrizeByTheSameWay)
{
    std::set<std::string> prizes;
    for (int seed = 1; seed <= 5; ++seed) {
        const auto game = PlaySeededGame(seed, 0.02f);
        EXPECT_EQ(PlaySeededGame(seed, 0.04f), game);
        prizes.insert(game.first);
    }
    EXPECT_GT(prizes.size(), 1u);
}

TEST(Board, TheContactsOfOneStepArriveOnceEachInTheOrderOfThePath)
{
    Stage stage;
    Board board;
    board.AddPeg("third", {0, 100});
    const Ref<Collider> second = board.AddPeg("second", {0, -100});
    board.AddPeg("first", {0, -300});
    Solid<BoxVolume>("in space", {540, 960, 0}, {999, 999, 999});
    board.onPeg = [&](Collider& peg) {
        peg.SetEnabled(false);
        second->SetEnabled(false);
    };
    board.ball->AddImpulse({0, 50'000});
    RunSteps(stage, 1);
    EXPECT_THAT(board.log->lines, ElementsAre("enter first", "enter third", "enter target 2"));
}

TEST(Board, AWallGivesBackAllTheSpeed)
{
    Stage stage;
    Board board;
    board.ball->AddImpulse({300, 0});
    board.ball->AddImpulse({100, 30});
    RunSteps(stage, 50);
    EXPECT_THAT(board.log->lines, ElementsAre("hit wall", "off wall"));
    EXPECT_THAT(board.ball->Velocity(), IsNear(Vector3{-400, 30, 0}));
    EXPECT_LT(Distance(board.ball->Position(), {540 + 240 - 160, 610 + 30, 15}), 0.01f);
}

TEST(Board, AStrayBallIsPutIntoTheNearestTarget)
{
    struct Case {
        Vector2 impulse;
        double seconds;
        std::string prize;
    };
    for (const Case& each : {Case{{-200, -50}, 1, "target 0"}, Case{{10, 0}, 10, "target 3"}}) {
        Stage stage;
        Board board;
        stage.Run(15);
        board.ball->AddImpulse(each.impulse);
        stage.Run(each.seconds - 0.1);
        EXPECT_EQ(board.prize, "");
        stage.Run(0.2);
        EXPECT_EQ(board.prize, each.prize);
    }
}

} // namespace
} // namespace engine
