#include "engine/display/FrameDrawing.h"
#include "engine/ui/Box.h"
#include "engine/ui/TextureImage.h"
#include "tests/engine/display/Picture.h"

namespace engine {
namespace {

using namespace Colors;

Ref<TextureImage> AddImage(Ref<SceneObject> canvas, Ref<Texture> texture, Vector2 position, float side)
{
    const Ref<TextureImage> image =
        SceneObject::Create("Image", canvas, TransformKind::Rect)->AddComponent<TextureImage>();
    image->GetRectTransform()->SetValues({.anchoredPosition = position, .sizeDelta = {side, side}});
    image->SetTexture(texture);
    return image;
}

void ExpectItLooksDrawnAnew(const char* what)
{
    const Ref<Texture> redrawn = Display::TakePicture();
    FrameDrawing::Current().ForgetScreen();
    const Ref<Texture> whole = Display::TakePicture();
    EXPECT_TRUE(std::ranges::equal(redrawn->Pixels(), whole->Pixels(), [](Pixel a, Pixel b) {
        return a.r == b.r && a.g == b.g && a.b == b.b;
    })) << what;
}

TEST_F(Picture, ABoxHasItsGradientGlossLipOutlineAndShadowAndLosesSomeWhenPressed)
{
    const Ref<Box> box = Make(R"({"Canvas": {}, "children": [{"size": [80, 60],
        "Box": {"color": "#FF0000", "radius": 20, "gradient": 0.5, "outline": 4, "outlineColor": "#00FF00", "lip": 10,
                "gloss": 0.5, "glossInset": [12, 6], "shadow": 8, "shadowOpacity": 0.5}}]})")
                             ->GetComponentInChildren<Box>();

    Expect({
        {"beyond the round corner", 11, 78, kBlue},
        {"the outline's outer half", 50, 81, kGreen},
        {"its inner half", 11, 50, kGreen},
        {"the face above the lip", 50, 30, kRed},
        {"the face half way up", 14, 54, {1, 0.25f, 0.25f, 1}},
        {"the gloss", 50, 69, {1, 0.7f, 0.7f, 1}},
        {"the lip", 50, 26, {0.7f, 0, 0, 1}},
        {"the shadow", 50, 14, {0, 0, 0.5f, 1}},
    });
    box->SetSunk(1);
    Expect({{"where the top was", 50, 77, kBlue},
            {"where the lip was", 50, 24, {0.9f, 0.04f, 0.04f, 1}},
            {"where the shadow was", 50, 14, kBlue}});
}

TEST_F(Picture, TheEdgeOfABoxFadesOverOnePixelAtAnyScale)
{
    const Ref<Transform> box =
        Make(R"({"Canvas": {}, "children": [{"Box": {"color": "#FF0000", "radius": 2}}]})")->Child(0)->GetTransform();

    for (const float side : {8.f, 60.f, 900.f}) {
        box->GetComponent<RectTransform>()->SetSizeDelta({side, side});
        box->SetLocalScale(Vector3{61, 61, 61} / side);
        Expect({{"inside", 79, 50, kRed}, {"half covered", 80, 50, {0.5f, 0, 0.5f, 1}}, {"outside", 81, 50, kBlue}});
    }
}

TEST_F(Picture, BoxesMaskWhatLiesInsideTheirOutlinesSmoothlyEvenWhereTheyOverlap)
{
    Make(R"({"Canvas": {}, "children": [
        {"size": 60, "offset": [-10, 0], "StencilMask": {}, "Box": {"radius": 99, "outline": 5, "shadow": 9},
         "children": [{"Graphic": {"color": "#FF0000"}}]},
        {"size": 40, "offset": [25, 0], "StencilMask": {"showGraphic": false}, "Box": {"radius": 99},
         "children": [{"Graphic": {"color": "#00FF00"}}]},
        {"size": [0, 40], "StencilMask": {}, "Box": {}, "children": [{"Graphic": {}}]}]})");

    Expect({
        {"inside the first", 40, 50, kRed},
        {"its outline", 11, 50, kBlack},
        {"the edge between, where no fill glints", 12, 50, {0.98f, 0.01f, 0.01f, 1}},
        {"the second's edge", 89, 64, {0, 0.25f, 0.75f, 1}},
        {"its corner", 12, 78, kBlue},
        {"inside the second", 75, 50, kGreen},
        {"the second's corner, over the first", 56, 64, kRed},
    });
}

TEST_F(Picture, AMenuIsDrawnAnewOnlyWhereItChangesAndLooksAsIfAllOfItWere)
{
    const Ref<SceneObject> menu = Make(R"({"Canvas": {}, "children": [
        {"size": [70, 40], "offset": [0, 20], "Box": {"radius": 12, "outline": 3, "shadow": 5}},
        {"size": 60, "offset": [-15, -10], "StencilMask": {}, "Box": {"radius": 99, "outline": 4},
         "children": [{"size": 50, "offset": [10, 10], "Box": {"color": "#FF0000", "gradient": 0.7}},
                      {"size": 50, "offset": [-10, -10], "Graphic": {"color": "#00FF0080"}}]},
        {"size": 20, "offset": [30, -30], "Box": {"color": "#FFFF00"}}]})");
    const Ref<SceneObject> mask = menu->Child(1);
    const auto rectOf = [](Ref<SceneObject> object) { return object->GetComponent<RectTransform>(); };

    const std::pair<const char*, std::function<void()>> changes[] = {
        {"first", [] {}},
        {"one moves", [&] { rectOf(menu->Child(2))->SetAnchoredPosition({-30, 30}); }},
        {"two move far from each other",
         [&] {
             rectOf(menu->Child(2))->SetAnchoredPosition({31, -31});
             rectOf(menu->Child(0))->SetSizeDelta({50, 30});
         }},
        {"a mask shrinks", [&] { rectOf(mask)->SetSizeDelta({40, 50}); }},
        {"what is masked changes its colour", [&] { mask->Child(1)->GetComponent<Graphic>()->SetColor(kWhite); }},
        {"one goes", [&] { menu->Child(0)->SetActive(false); }},
        {"one comes", [&] { menu->Child(0)->SetActive(true); }},
        {"the order turns", [&] { menu->Child(2)->MoveToFirst(); }},
        {"the background changes", [&] { camera->clearColor = kGreen; }},
    };
    for (const auto& [what, change] : changes) {
        change();
        stage.Frame();
        ExpectItLooksDrawnAnew(what);
        Display::TakePicture();
        EXPECT_EQ(FrameDrawing::Current().ChangedShare(), 0) << what;
    }
}

TEST_F(Picture, NothingStaysOfAnEdgeThroughTheMiddleOfPixels)
{
    Screen::SetResolution(1080, 1920);
    const Ref<SceneObject> menu = Make(R"({"Canvas": {}, "children": [{"Graphic": {}}, {"Graphic": {}}]})");
    menu->Child(0)->GetRectTransform()->SetOffsets({-540, 0}, {540, 877});
    menu->Child(1)->GetRectTransform()->SetOffsets({-540, -960}, {540, 0});
    stage.Frame();
    Display::TakePicture();
    menu->Child(0)->SetActive(false);
    menu->Child(1)->SetActive(false);
    stage.Frame();
    ExpectItLooksDrawnAnew("without them");
}

TEST_F(Picture, AChangeOnAPanelShowsAllThatThePanelDoesNotHide)
{
    const Ref<SceneObject> canvas = Make(R"({"Canvas": {}, "children": [
        {"size": 90, "Box": {"color": "#FF0000", "radius": 30, "outline": 4}},
        {"size": [80, 50], "Box": {"radius": 12, "gradient": 0.5, "color": "#00FF00"}},
        {"size": 14, "Box": {"color": "#FFFF00", "radius": 5}}]})");
    const Ref<Box> panel = canvas->Child(1)->GetComponent<Box>();
    const Ref<RectTransform> mark = canvas->Child(2)->GetComponent<RectTransform>();

    const std::pair<const char*, std::function<void()>> panels[] = {
        {"half clear", [&] { panel->SetColor(kGreen.WithAlpha(0.5f)); }},
        {"solid", [&] { panel->SetColor(kGreen); }},
        {"leaning", [&] { panel->GetTransform()->SetLocalEulerAngles({0, 0, 20}); }},
    };
    for (const auto& [what, change] : panels) {
        change();
        for (const Vector2 place : {Vector2{5, 3}, {0, 18}, {33, 18}, {-38, 0}, {0, 0}}) {
            mark->SetAnchoredPosition(place);
            stage.Frame();
            ExpectItLooksDrawnAnew(what);
        }
    }
}

TEST_F(Picture, AStretchedPictureHasNoFringeOfItsClearPixelsOrOfItsNeighbours)
{
    camera->clearColor = kWhite;
    const Ref<SceneObject> canvas = Make(R"({"Canvas": {}})");
    const Ref<Texture> dot = CreateAsset<Texture>(2, 2, kWhite);
    dot->SetPixel(0, 0, kClear);
    AddImage(canvas, CreateAsset<Texture>(2, 2, kRed), {}, 2);
    AddImage(canvas, dot, {}, 100);
    AddImage(canvas, CreateAsset<Texture>(2, 2, kRed), {}, 2);

    Expect({{"towards the clear pixel", 45, 25, kWhite}, {"a corner", 99, 99, kWhite}, {"another", 0, 99, kWhite}});
}

TEST_F(Picture, AnEmblemTakesItsThreeColoursFromItsVertices)
{
    struct Emblem : TextureImage {
        void BuildMesh(VertexList& mesh) override
        {
            mesh.AddQuad(PixelRect(), kRed);
            for (Vertex& vertex : mesh.vertices)
                vertex = {vertex.position, kRed, vertex.uv, {0.5f, 1}, {1, 1, 0}, {0, 1, 0, 1}};
        }
    };
    const Ref<Emblem> emblem =
        Make(R"({"Canvas": {"extraChannels": true}, "children": [{}]})")->Child(0)->AddComponent<Emblem>();
    const Ref<Texture> shape = CreateAsset<Texture>(4, 1, kWhite);
    shape->SetPixel(0, 0, kBlack);
    emblem->SetTexture(shape);
    emblem->SetMaterial(CreateAsset<Material>("Emblem"));

    Expect({{"without a symbol", 70, 80, kRed}, {"the outline", 5, 20, {0.5f, 0.5f, 0.5f, 1}}});
    emblem->GetMaterial()->SetTexture(Material::kSecondTexture, HalfWhite());
    Expect({{"the symbol", 70, 80, kGreen}, {"the shape beside it", 70, 20, kRed}});
    emblem->SetTexture(CreateAsset<Texture>(1, 1, Color{0, 0, 1, 1}));
    Expect({{"a line of ink", 70, 20, {0, 0, 1, 1}}});
}

TEST_F(Picture, AListOfMaskedPicturesTakesFewDrawCallsKeepsItsOrderAndFreesEndedTextures)
{
    Screen::SetResolution(100, 1600);
    const Ref<SceneObject> canvas = Make(R"({"Canvas": {}})");
    std::vector<Ref<Texture>> textures;
    for (int i = 0; i < 40; ++i) {
        const Ref<SceneObject> row = Instantiate(Templates::Parse(R"({"size": [90, 20], "children": [
            {"at": "Fill", "StencilMask": {}, "Box": {"color": "#FF0000", "outline": 4}},
            {"size": [4, 20], "Box": {"color": "#00FF00"}}]})"),
                                                 canvas);
        row->GetRectTransform()->SetAnchoredPosition({0, 40.f * i - 780});
        AddImage(row->Child(0), textures.emplace_back(HalfWhite()), {}, 20);
    }

    Expect({{"the last row", 20, 1585, kRed}, {"its picture", 45, 1585, kWhite}, {"its mark", 50, 1585, kGreen}});
    EXPECT_EQ(Display::Measure(100, 1600).drawCalls, 4);
    EXPECT_EQ(Display::Measure(100, 100).texturesHeld, 40);
    for (const Ref<Texture>& texture : std::span(textures).first(39))
        texture->Destroy();
    stage.Frame();
    EXPECT_EQ(Display::Measure(100, 100).texturesHeld, 1);
}

TEST_F(Picture, ATextureShowsAsItIsNowThroughChangesThatFillTheAtlas)
{
    const Ref<SceneObject> canvas = Make(R"({"Canvas": {}})");
    const Ref<Texture> texture = AddImage(canvas, CreateAsset<Texture>(), {-30, 0}, 20)->GetTexture();
    AddImage(canvas, CreateAsset<Texture>(8, 8, kYellow), {30, 0}, 20);

    int round = 0;
    for (const int side : {2, 2, 1025, 1021, 1022, 1023, 1024, 1023, 1024, 1023, 1024}) {
        const Color color = ++round % 2 == 0 ? kRed : kGreen;
        texture->Resize(side, side);
        texture->Fill(color);
        Expect({{"the changing one", 20, 50, color}, {"the other", 80, 50, kYellow}});
    }
    EXPECT_EQ(Display::Measure(100, 100).drawCalls, 1);
}

} // namespace
} // namespace engine
