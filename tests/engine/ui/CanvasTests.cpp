#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/DrawList.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/math/Near.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* kHubScreen = R"(
    {"name": "Header", "at": "TopAcross", "size": 200},
    {"name": "Dialog", "size": [800, 600]},
    {"name": "Bar", "at": "BottomAcross", "size": 150,
     "RowLayout": {"padding": {"left": 20, "right": 20, "top": 15, "bottom": 15}, "spacing": 40,
                     "controlWidth": true, "controlHeight": true, "expandWidth": true, "expandHeight": true},
     "children": [{"name": "Home"}, {"name": "Store"}]})";

TEST(Canvas, AScreenFileHasTheseCornersOnPhoneAndTablet)
{
    const struct {
        int width, height;
        float match;
        const char* path;
        Vector2 bottomLeft, topRight;
    } cases[] = {
        {1080, 1920, 0, "Header", {0, 1720}, {1080, 1920}},
        {1080, 1920, 1, "Dialog", {140, 660}, {940, 1260}},
        {1080, 1920, 0, "Store", {560, 15}, {1060, 135}},
        {1536, 2048, 1, "Header", {0, 1834.6667f}, {1536, 2048}},
        {1536, 2048, 1, "Dialog", {341.3333f, 704}, {1194.6667f, 1344}},
        {1536, 2048, 1, "Store", {789.3333f, 16}, {1514.6667f, 144}},
        {1536, 2048, 0, "Dialog", {199.1111f, 597.3333f}, {1336.8889f, 1450.6667f}},
        {1536, 2048, 0, "Home", {28.4444f, 21.3333f}, {739.5556f, 192}},
    };
    Stage stage;
    OpenCanvas(kHubScreen);
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.path << " at " << c.width << ", match " << c.match);
        Screen::SetResolution(c.width, c.height);
        At<CanvasScaler>("Canvas")->match = c.match;
        stage.Frame();
        const auto corners = At<RectTransform>(c.path)->WorldCorners();
        EXPECT_THAT(corners[0].XY(), IsNear(c.bottomLeft));
        EXPECT_THAT(corners[2].XY(), IsNear(c.topRight));
    }
}

TEST(Canvas, HasItsSizeWhenItsScreenWakesAndLeavesANestedCanvasAlone)
{
    struct Reader : Component {
        void OnWake() override { size = GetRectTransform()->Size(); }
        Vector2 size;
    };
    Stage stage;
    Screen::SetResolution(540, 1200);
    const Ref<SceneObject> root = Templates::Parse(R"({"Canvas": {}, "CanvasScaler": {},
        "children": [{"at": [0, 0, 1, 0.5], "Canvas": {}}]})");
    const Ref<Reader> reader = root->Child(0)->AddComponent<Reader>();
    root->SetParent(nullptr);
    EXPECT_EQ(reader->size, (Vector2{1080, 1200}));
}

TEST(Canvas, ADerivedScalerChoosesItsMatchInTheCanvasStep)
{
    struct ByAspect : CanvasScaler {
        float ChooseScale(Vector2 screen) override
        {
            match = screen.x / screen.y > 0.5625f;
            return CanvasScaler::ChooseScale(screen);
        }
    };
    Stage stage;
    const Ref<Canvas> canvas = SceneObject::Create("Canvas", {}, TransformKind::Rect)->AddComponent<Canvas>();
    canvas->Owner()->AddComponent<ByAspect>();
    Screen::SetResolution(1536, 2048);
    EXPECT_EQ(canvas->Scale(), 1);
    stage.Frame();
    EXPECT_THAT(canvas->GetRectTransform()->Size(), IsNear(Vector2{1440, 1920}));
}

TEST(Canvas, InFrontOfACameraItCoversTheViewAndLiesBelowEveryOverlay)
{
    Stage stage;
    const Ref<Camera> camera = stage.Add<Camera>();
    camera->GetTransform()->SetPosition({5, 2, -10});
    camera->GetTransform()->SetEulerAngles({20, 45, 0});
    OpenCanvas(R"({"name": "Overlay", "size": [20, 2000], "Graphic": {}})");
    const Ref<Canvas> canvas =
        OpenCanvas(R"({"name": "Tile", "offset": [0, 400], "Graphic": {}})")->GetComponent<Canvas>();
    canvas->SetMode(CanvasMode::Camera);
    canvas->SetCamera(camera);
    canvas->SetSortOrder(5);
    stage.Frame();

    EXPECT_LT(Distance(LocalToScreen(*At<Transform>("Tile"), {50, 50}), Vector2{590, 1410}), 0.1f);
    EXPECT_LT(Distance(InputScript::Place("Tile").OnScreen(), Vector2{540, 1360}), 0.1f);
    EXPECT_THAT(GraphicsAt({540, 1360}), ElementsAre(At<Graphic>("Overlay"), At<Graphic>("Tile")));
    EXPECT_THAT(GraphicsAt({588, 1408}), ElementsAre(At<Graphic>("Tile")));
    EXPECT_THAT(GraphicsAt({592, 1408}), IsEmpty());
}

TEST(Canvas, InTheWorldItKeepsItsPlaceAndIsNotHitFromBehindTheCamera)
{
    Stage stage;
    stage.Add<Camera>()->Owner()->tag = Camera::kMainTag;
    const Ref<SceneObject> sign = Instantiate(Templates::Parse(R"({"position": [0, 0, 10], "size": [2, 1],
        "Canvas": {"mode": "World"}, "Graphic": {}})"));
    stage.Frame();
    EXPECT_EQ(sign->GetRectTransform()->Size(), (Vector2{2, 1}));
    EXPECT_EQ(GraphicsAt({540 + 160, 960}).size(), 1u);
    EXPECT_THAT(GraphicsAt({540 + 170, 960}), IsEmpty());

    sign->GetTransform()->SetPosition({0, 0, -10});
    EXPECT_THAT(GraphicsAt({540, 960}), IsEmpty());
}

} // namespace
} // namespace engine
