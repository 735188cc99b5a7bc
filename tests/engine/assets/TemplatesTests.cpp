#include "engine/assets/Resources.h"
#include "engine/assets/Templates.h"
#include "engine/core/RectTransform.h"
#include "tests/engine/assets/Samples.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

TEST(Templates, ResolvesEveryFormOfReference)
{
    Stage stage;
    stage.WriteContent("resources/Tuning/Shop.asset", R"({"class": "Prices"})");
    stage.WriteContent("resources/Row.template", R"({"components": [{"class": "Probe"}]})");
    const Ref<SceneObject> root = Templates::Parse(R"({"components": [{"class": "Probe", "object": "#a:Probe",
            "prices": "Prices:Shop", "list": ["#a", "#a:Probe:1", "#a/B", "Probe:Row", "SceneObject:Row", null]}],
        "children": [{"id": "a", "components": [{"class": "Probe"}, {"class": "Probe"}],
                      "children": [{"name": "B", "components": [{"class": "Probe"}]}]}]})");

    const Ref<Probe> probe = root->GetComponent<Probe>();
    const std::vector<Ref<Probe>> below = root->Child(0)->GetComponentsInChildren<Probe>(Inactive::Include);
    const Ref<Probe> row = Resources::Load<Probe>("Row");
    EXPECT_EQ(probe->number, 7);
    EXPECT_EQ(probe->object, root->Child(0));
    EXPECT_EQ(probe->prices->Name(), "Shop");
    EXPECT_THAT(probe->list, ElementsAre(below[0], below[1], below[2], row, row, Ref<Probe>()));
    EXPECT_EQ(row->Name(), "Row");
}

TEST(Templates, GivesARectangleWhereAKeyAComponentOrTheParentAsksForOne)
{
    Stage stage;
    const Ref<SceneObject> root = Templates::Parse(R"({"children": [
        {"name": "ByKey", "rect": {"size": [200, 80]}, "children": [
            {"name": "Stretched", "rect": {"min": [0, 0], "max": [1, 1], "size": [-20, 0]}},
            {"name": "ByParent"}, {"name": "Plain", "rect": null}]},
        {"name": "ByClass", "components": [{"class": "Panel"}]}]})");

    EXPECT_FALSE(root->GetRectTransform());
    EXPECT_FALSE(root->FindChild("ByKey/Plain")->GetRectTransform());
    EXPECT_TRUE(root->FindChild("ByKey/ByParent")->GetRectTransform());
    EXPECT_TRUE(root->FindChild("ByClass")->GetRectTransform());
    EXPECT_EQ(Instantiate(root)->FindChild("ByKey/Stretched")->GetRectTransform()->Size(), (Vector2{180, 80}));
}

TEST(Templates, AmendsEachInstanceOfAnotherTemplateOnItsOwn)
{
    Stage stage;
    stage.WriteContent("resources/Widgets/Row.template", R"({"layer": 5,
        "components": [{"class": "Probe", "number": 1, "peer": "#label"}],
        "children": [{"id": "label", "name": "Label", "components": [{"class": "Probe", "number": 2}]}]})");
    const Ref<SceneObject> root = Templates::Parse(R"({"id": "label", "children": [
        {"template": "Row"},
        {"template": "Row", "name": "Second", "components": [{"class": "Probe", "object": "#label"}, {"class": "Panel"}],
         "children": [{"name": "Label", "components": [{"class": "Probe", "number": 20}]}, {"name": "Extra"}]}]})");

    const Ref<Probe> first = root->FindChild("Row")->GetComponent<Probe>();
    const Ref<Probe> second = root->FindChild("Second")->GetComponent<Probe>();
    EXPECT_EQ(first->peer->number, 2);
    EXPECT_EQ(second->peer->number, 20);
    EXPECT_EQ(second->number, 1);
    EXPECT_EQ(second->object, root);
    EXPECT_EQ(second->Owner()->layer, 5);
    EXPECT_EQ(second->Owner()->ChildCount(), 2);
    EXPECT_TRUE(second->Owner()->GetRectTransform());
    EXPECT_EQ(TakeJournal().size(), 4u);
}

TEST(Templates, LogsAFaultWithFileAndPlaceAndReadsTheRest)
{
    const std::pair<std::string, std::string> cases[] = {
        {R"("components": [{"class": "Nothing"}])", "Nothing"},
        {R"("components": [{"class": "Prices"}])", "Prices cannot be made here"},
        {R"("components": [{"class": "Probe", "numbr": 1}])", "numbr"},
        {R"("components": [{"class": "Probe", "number": "many"}])", "Probe: number"},
        {R"("components": [{"class": "Probe", "peer": "#nobody"}])", "#nobody"},
        {R"("components": [{"class": "Probe", "prices": "#root"}])", "is no Prices"},
        {R"("components": [{"class": "Probe", "prices": "Prices:Gone"}])", "Prices:Gone"},
        {R"("id": "root")", "root"},
        {R"("activ": false)", "activ"},
        {R"("rect": {"size": 3})", "rect: size"},
        {R"("children": [3])", "an object"},
        {R"("children": [{"template": "Gone"}])", "Gone"},
        {R"("children": [{"template": "Screen"}])", "contains itself"},
    };
    for (const auto& [keys, expected] : cases) {
        Stage stage;
        stage.WriteContent("resources/Screen.template",
                           R"({"id": "root", "name": "Root", "children": [{"name": "Bad", )" + keys +
                               R"(}, {"components": [{"class": "Probe", "number": 1}]}]})");

        EXPECT_EQ(Resources::Load<SceneObject>("Screen")->Child(1)->GetComponent<Probe>()->number, 1);
        EXPECT_THAT(stage.TakeErrors(),
                    ElementsAre(AllOf(StartsWith("resources/Screen.template: Root/Bad: "), HasSubstr(expected))));
    }
}

TEST(Templates, WritesATreeThatReadsBackAlike)
{
    Stage stage;
    stage.WriteContent("resources/A/Shop.asset", R"({"class": "Prices"})");
    stage.WriteContent("resources/B/Shop.asset", R"([["Day", {"class": "Prices"}], ["Night", {"class": "Prices"}]])");
    const Ref<SceneObject> model = Templates::Parse(R"({"name": "Root", "rect": {"size": [300, 40]},
        "components": [{"class": "Probe", "list": ["#a:Probe:1", "#b"], "prices": "Prices:B/Shop#Night"}],
        "children": [
            {"id": "a", "name": "Row", "active": false, "position": [0, 0, 9], "rect": {"min": [0, 0], "position": [0, 0]},
             "components": [{"class": "Probe"}, {"class": "Probe", "enabled": false}]},
            {"id": "b", "name": "Row", "rect": null, "rotation": [0, 90, 0], "components": [{"class": "Probe"}]}]})");

    const Ref<SceneObject> again = Templates::Parse(Templates::Write(*model));

    const Ref<Probe> probe = again->GetComponent<Probe>();
    EXPECT_EQ(model->GetComponent<Probe>()->saves, 1);
    EXPECT_EQ(probe->prices->Name(), "Night");
    EXPECT_THAT(probe->list,
                ElementsAre(again->Child(0)->GetComponents<Probe>()[1], again->Child(1)->GetComponent<Probe>()));
    EXPECT_FALSE(probe->list[0]->IsEnabled());
    EXPECT_FALSE(again->Child(0)->IsActiveSelf());
    EXPECT_EQ(again->Child(0)->GetTransform()->LocalPosition(), (Vector3{-75, -10, 9}));
    EXPECT_FALSE(again->Child(1)->GetRectTransform());
    EXPECT_NEAR(again->Child(1)->GetTransform()->LocalEulerAngles().y, 90, 0.01);
}

TEST(Templates, WritesAnAssetAfterItsHookAndRefusesAReferenceThatNoFileCouldHold)
{
    Stage stage;
    const Ref<Prices> prices = CreateAsset<Prices>();
    prices->rows = {{"bat", 5}};
    stage.WriteContent("resources/Saved.asset", Templates::Write(*prices));

    EXPECT_EQ(Resources::Load<Prices>("Saved")->byKey.At("bat"), 5);
    EXPECT_EQ(Resources::Load<Prices>("Saved")->saves, 1);

    prices->other = stage.Add<Probe>();
    EXPECT_THROW(Templates::Write(*prices), Error);
}

} // namespace
} // namespace engine
