#include "engine/assets/Instantiate.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/core/Transform.h"
#include "engine/render/MeshRenderer.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

struct MeshFiles : Test {
    void Write(std::string_view mesh)
    {
        stage.WriteContent("resources/Theme.json", R"({"colors": {"sea": "#0000FF"}, "looks": {}})");
        stage.WriteContent("resources/Thing.mesh", mesh);
        stage.Restart();
    }

    Ref<MeshRenderer> Show(std::string_view mesh)
    {
        Write(mesh);
        const Ref<MeshRenderer> renderer = stage.Add<MeshRenderer>();
        renderer->SetMesh(Resources::Load<Mesh>("Thing"));
        return renderer;
    }

    Geometry Build(std::string_view mesh) { return Show(mesh)->GetGeometry(); }

    Stage stage;
};

// Twice each triangle's area, along the direction in which it faces.
void ForEachFace(const Geometry& mesh, const std::function<void(uint32_t corner, Vector3 face)>& visit)
{
    const std::vector<uint32_t>& indices = mesh.parts.at(0);
    for (size_t i = 0; i < indices.size(); i += 3) {
        const Vector3 a = mesh.positions.at(indices[i]);
        visit(indices[i], Cross(mesh.positions.at(indices[i + 1]) - a, mesh.positions.at(indices[i + 2]) - a));
    }
}

TEST_F(MeshFiles, EveryShapeEnclosesItsVolumeAndFacesOutwards)
{
    const std::pair<const char*, float> cases[] = {
        {R"({"box": [1, 2, 3], "rotation": [10, 20, 30], "position": [5, 0, 0]})", 6},
        {R"({"box": 1, "position": [2, 0, 0], "mirror": true})", 2},
        {R"({"ball": [1, 2, 3], "sides": 64})", 8 * kPi},
        {R"({"ball": 1, "sides": 64, "faceted": true, "scale": [-1, 1, 1]})", 4 * kPi / 3},
        {R"({"dome": 1, "sides": 64})", 2 * kPi / 3},
        {R"({"lathe": [[0, 0], [1, 0], [0, 3]], "sides": 64, "angles": [90, 0]})", kPi / 4},
        {R"({"sweep": [[1, 1, 1], [1, 4, 1]], "section": 1, "sides": 64})", 3 * kPi},
        {R"({"sweep": [[1, 1, 1], [1, 1, 5], [5, 1, 5], [5, 5, 5]], "section": [1, 2]})", 24},
        {R"({"sweep": [[1, 0, 0], [3, 0, 0]], "section": [[0, 0], [1, 0], [1, 1]]})", 1},
        // These are the lids of pyramids whose tip is the origin.
        {R"({"flat": [[0, 0], [2, 0], [2, 1], [0, 1]], "position": [0, 3, 0]})", 2},
        {R"({"flat": [[0, 0], [0, 0, 1, 2, -90, 90]], "diamonds": 0.3, "position": [0, 3, 0]})", kPi},
    };
    for (const auto& [file, expected] : cases) {
        const Geometry mesh = Build(file);
        float volume = 0;
        int litFromBehind = 0;
        ForEachFace(mesh, [&](uint32_t corner, Vector3 face) {
            volume += Dot(mesh.positions[corner], face) / 6;
            litFromBehind += Dot(mesh.normals.at(corner), face) < 0;
        });
        EXPECT_NEAR(volume, expected, expected / 100) << file;
        EXPECT_EQ(litFromBehind, 0) << file;
    }
}

TEST_F(MeshFiles, CopiesStandAlongTheirArcAndLineAndTakeColoursInTurn)
{
    const Geometry mesh = Build(R"({"arc": [0, 90], "count": 2, "color": ["#FF0000", "@sea"], "parts": [
        {"box": 1, "line": [[0, 0, 3], [0, 2, 5]], "count": 3}]})");

    ASSERT_EQ(mesh.positions.size(), 6u * 24);
    EXPECT_NEAR(Distance(mesh.GetBounds().Max(), {5.5f, 2.5f, 5.5f}), 0, 1e-4);
    for (size_t i = 0; i < mesh.positions.size(); ++i)
        ASSERT_EQ(mesh.colors[i], mesh.positions[i].x > 2 ? Colors::kBlue : Colors::kRed);
}

TEST_F(MeshFiles, ACrowdIsVariedButTheSameEveryTime)
{
    constexpr auto kCrowd = R"({"box": 1, "line": [[0, 0, 0], [400, 0, 0]], "count": 200, "gaps": 0.25,
                                "jitter": [0, 0, 3], "vary": 0.5, "anyColor": ["#FF0000", "@sea"]})";
    const Geometry crowd = Build(kCrowd);

    EXPECT_NEAR(crowd.positions.size() / 24, 150, 20);
    EXPECT_NEAR(crowd.GetBounds().size.y, 1.5, 0.05);
    EXPECT_NEAR(crowd.GetBounds().size.z, 7, 0.5);
    EXPECT_NEAR(std::ranges::count(crowd.colors, Colors::kRed) / 24, 75, 20);
    EXPECT_EQ(Build(kCrowd).positions, crowd.positions);
}

TEST_F(MeshFiles, MaterialsReplaceKeyColoursForTheirOwnRendererAndGradientsFollow)
{
    const Ref<MeshRenderer> plain = Show(R"({"keys": {"main": "@sea", "trim": "#000000"},
                                             "box": 1, "color": "main + trim 40%", "top": "#FFFFFF"})");
    const Ref<MeshRenderer> dressed = Instantiate(plain);
    const auto bottom = [](Ref<MeshRenderer> renderer) {
        const Geometry& mesh = renderer->GetGeometry();
        EXPECT_EQ(mesh.colors[1], Colors::kWhite);
        return mesh.colors[0].ToHex();
    };
    EXPECT_EQ(bottom(dressed), "000099FF");

    dressed->SetMaterials({CreateAsset<Material>(), CreateAsset<Material>()});
    dressed->OwnMaterial(0)->SetColor("main", Colors::kRed);
    dressed->OwnMaterial(1)->SetColor("main", Colors::kWhite);
    dressed->OwnMaterial(1)->SetColor("trim", Colors::kGreen);
    EXPECT_EQ(bottom(dressed), "996600FF");
    EXPECT_EQ(bottom(plain), "000099FF");
}

TEST_F(MeshFiles, AMirroredLimbFollowsTheOtherBone)
{
    Write(R"({"bones": {"left": [1, 0, 0], "right": [-1, 0, 0]}, "meshes": {
        "Hat": {"ball": 9},
        "Arms": {"box": [2, 1, 1], "position": [2, 0, 0], "bone": "left", "mirror": true}}})");
    const Ref<SceneObject> figure = Instantiate(Templates::Parse(R"(
        {"SkinnedRenderer": {"mesh": "Thing#Arms", "bones": ["#left", "#right"]}, "children": [
          {"id": "left", "position": [1, 0, 0]}, {"id": "right", "position": [-1, 0, 0], "rotation": [0, 0, -90]}]})"));

    const Bounds bounds = figure->GetComponent<Renderer>()->WorldBounds();
    EXPECT_NEAR(Distance(bounds.Min(), {-1.5f, -0.5f, -0.5f}), 0, 1e-4);
    EXPECT_NEAR(Distance(bounds.Max(), {3, 2, 0.5f}), 0, 1e-4);
}

TEST_F(MeshFiles, AFaultNamesFileAndPlace)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"parts": [{"box": 1}, {"boxx": 1}]})", R"(parts[1]: "boxx")"},
        {R"({"parts": [{"box": 1, "ball": 1}]})", R"(parts[0]: "ball")"},
        {R"({"parts": [{"color": "@sea"}]})", "parts[0]: A part needs a shape"},
        {R"({"meshes": {"Hat": {"box": 1}, "Cap": {"box": [1, 2]}}})", "meshes.Cap.box: Expected a list of 3"},
        {R"({"box": 1, "color": "mian"})", "color: 'mian'"},
        {R"({"box": 1, "anyColor": []})", "anyColor: Expected"},
        {R"({"box": 1, "bone": "tail"})", "bone: Expected the name of a bone"},
        {R"({"box": 1, "arc": [0, 90]})", R"(needs a "count")"},
        {R"({"ball": 1, "sides": 0})", "sides: Expected 1 to 256"},
        {R"({"sweep": [[0, 0, 0]], "section": 1})", "sweep: Expected a list of at least 2"},
        {R"({"flat": [[0, 0], [1, 0], [0, 1]], "diamonds": 0})", "diamonds: Expected a length"},
    };
    for (const auto& [file, fault] : cases) {
        EXPECT_FALSE(Show(file)->GetMesh()) << file;
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(AllOf(StartsWith("resources/Thing.mesh: "), HasSubstr(fault))));
    }
}

} // namespace
} // namespace engine
