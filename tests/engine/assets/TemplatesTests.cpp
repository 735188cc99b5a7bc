/*
 * Parses templates from JSON and checks the tree, its references, rectangles and errors, then
 * writes trees back and reads them again. References that start with "#" stay within the tree,
 * while "Class:Name" leads to a file in resources. A template can contain others, amend their
 * parts and take looks and colours from a theme. A fault in one place is logged and the rest is
 * still read, except where the JSON itself cannot be trusted to mean one thing. Number 7 in a
 * result is the default of Probe.
 */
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
    stage.WriteContent("resources/Row.template", R"({"Probe": {}})");
    const Ref<SceneObject> root = Templates::Parse(R"({"Probe": {"object": "#a:Probe",
            "prices": "Prices:Shop", "list": ["#a", "#a:Probe:1", "#a/B", "Probe:Row", "SceneObject:Row", null]},
        "children": [{"id": "a", "Probe": [{}, {}],
                      "children": [{"name": "B", "Probe": {}}]}]})");

    const Ref<Probe> probe = root->GetComponent<Probe>();
    const std::vector<Ref<Probe>> below = root->Child(0)->GetComponentsInChildren<Probe>(Inactive::Include);
    const Ref<Probe> row = Resources::Load<Probe>("Row");
    EXPECT_EQ(probe->number, 7);
    EXPECT_EQ(probe->object, root->Child(0));
    EXPECT_EQ(probe->prices->Name(), "Shop");
    // The index after the class counts from 0, so "#a:Probe:1" is the second probe on "a". "#a/B"
    // goes on to a child by its name, and "SceneObject:Row" gives the probe on that object,
    // because the list wants probes.
    EXPECT_THAT(probe->list, ElementsAre(below[0], below[1], below[2], row, row, Ref<Probe>()));
    EXPECT_EQ(row->Name(), "Row");
}

TEST(Templates, GivesARectangleWhereAKeyAComponentOrTheParentAsksForOne)
{
    Stage stage;
    stage.WriteContent("resources/Dust.template", "{}");
    // A rectangle comes from a key such as "size", from a parent that has one, or from a class
    // such as Panel. An "at" of null declines it, also for an instance of another template.
    const Ref<SceneObject> root = Templates::Parse(R"({"children": [
        {"name": "ByKey", "size": [200, 80], "children": [
            {"name": "Stretched", "at": "Fill", "inset": [10, 0]},
            {"name": "ByParent"}, {"name": "Plain", "at": null}, {"template": "Dust", "at": null}]},
        {"name": "ByClass", "Panel": {}}]})");

    EXPECT_FALSE(root->GetRectTransform());
    EXPECT_FALSE(root->FindChild("ByKey/Plain")->GetRectTransform());
    EXPECT_FALSE(root->FindChild("ByKey/Dust")->GetRectTransform());
    EXPECT_TRUE(root->FindChild("ByKey/ByParent")->GetRectTransform());
    EXPECT_TRUE(root->FindChild("ByClass")->GetRectTransform());
    // An inset of [10, 0] takes 10 from the left and the right and nothing from the height: 200 -
    // 20 = 180.
    EXPECT_EQ(Instantiate(root)->FindChild("ByKey/Stretched")->GetRectTransform()->Size(), (Vector2{180, 80}));
}

TEST(Templates, PlacesARectangleInWhatTheInsetLeavesAndWritesItBack)
{
    // The parent is 200 by 100 and y runs upwards; expected are the lower left corner and the
    // size. Four inset numbers mean left, top, right, bottom. In the "Top" case the left inset
    // leaves x from 40 to 200 with its middle at 120, so x is 120 - 10 + 1 = 111, and y is 100 - 5
    // - 20 + 2 = 77. Without "at" the child is centred: (200 - 40) / 2 = 80.
    const std::pair<std::string, Rect> cases[] = {
        {R"("size": [40, 20])", {{80, 40}, {40, 20}}},
        {R"("at": "TopLeft", "size": 30, "inset": [10, 5])", {{10, 65}, {30, 30}}},
        {R"("at": "BottomRight", "size": 30, "inset": 10, "pivot": 0.5)", {{160, 10}, {30, 30}}},
        {R"("at": "Top", "size": 20, "inset": [40, 5, 0, 0], "offset": [1, 2])", {{111, 77}, {20, 20}}},
        {R"("at": "BottomAcross", "size": 38, "inset": 4)", {{4, 4}, {192, 38}}},
        {R"("at": "RightDown", "size": 38)", {{162, 0}, {38, 100}}},
        {R"("at": "Fill", "inset": [1, 2, 3, 50], "pivot": [0, 1])", {{1, 50}, {196, 48}}},
        {R"("at": [0.5, 0, 1, 0.25])", {{100, 0}, {100, 25}}},
    };
    for (const auto& [keys, expected] : cases) {
        SCOPED_TRACE(keys);
        Stage stage;
        const Ref<SceneObject> model =
            Templates::Parse(R"({"at": "BottomLeft", "size": [200, 100], "children": [{)" + keys + "}]}");

        // The second round measures the same model after it has been written and parsed again,
        // against the same numbers.
        for (const Ref<SceneObject>& root : {model, Templates::Parse(Templates::Write(*model))}) {
            const Ref<RectTransform> rect = Instantiate(root)->Child(0)->GetRectTransform();
            EXPECT_EQ(rect->WorldCorners()[0], (Vector3{expected.min.x, expected.min.y, 0}));
            EXPECT_EQ(rect->Size(), expected.size);
        }
    }
}

TEST(Templates, AmendsEachInstanceOfAnotherTemplateOnItsOwn)
{
    Stage stage;
    // Lies in a folder, yet the templates below find it by its bare name.
    stage.WriteContent("resources/Widgets/Row.template", R"({"layer": 5, "size": [300, 40],
        "Probe": {"number": 1, "peer": "#label"},
        "children": [{"children": [{"id": "label", "Probe": {"number": 2}}]}]})");
    stage.WriteContent("resources/Widgets/List.template", R"({"children": [{"id": "row", "template": "Row"}]})");
    const Ref<SceneObject> root =
        Templates::Parse(R"({"id": "label", "Probe": {"peer": "#list/row/label"}, "children": [
        {"template": "Row"},
        // Its "#label" is this file's in a field, and the row's as a key.
        {"id": "second", "template": "Row", "at": "Top", "Probe": {"object": "#label"}, "Panel": {},
         "#label": {"Probe": {"number": 20}}, "children": [{"name": "Extra"}]},
        {"id": "list", "template": "List", "#row/label": {"Probe": {"number": 30}}}]})");

    const Ref<Probe> first = root->FindChild("Row")->GetComponent<Probe>();
    const Ref<Probe> second = root->FindChild("second")->GetComponent<Probe>();
    // An instance that is not amended keeps the 2 of its file, whatever the other instances
    // change.
    EXPECT_EQ(first->peer->number, 2);
    EXPECT_EQ(second->peer->number, 20);
    // The path goes through two files: the instance "list", its "row", and the label inside that.
    EXPECT_EQ(root->GetComponent<Probe>()->peer->number, 30);
    EXPECT_EQ(second->number, 1);
    // The root has the id "label" in this file, so the field leads there and not into the row.
    EXPECT_EQ(second->object, root);
    EXPECT_EQ(second->Owner()->layer, 5);
    EXPECT_EQ(second->Owner()->ChildCount(), 2);
    // "at" alone moves the anchors and keeps the size from the row's file.
    EXPECT_EQ(second->Owner()->GetRectTransform()->Size(), (Vector2{300, 40}));
    EXPECT_EQ(second->Owner()->GetRectTransform()->AnchorMin(), (Vector2{0.5f, 1}));
    // One load note for the root and two for each of the three rows, 1 + 3 * 2 = 7, so no probe is
    // loaded twice.
    EXPECT_EQ(TakeJournal().size(), 7u);
}

TEST(Templates, LaysAnObjectsOwnKeysOverItsLooksAndTakesColoursFromTheTheme)
{
    Stage stage;
    // "Wide" builds on "Plain", and a colour may build on another one with a share of its alpha.
    stage.WriteContent("resources/common/Theme.json", R"({"colors": {"ink": "#FF0000", "shade": "@ink 50%"}, "looks": {
        "Plain": {"size": [300, 40], "Probe": {"number": 1, "tint": "@ink"}},
        "Wide": {"look": "Plain", "at": "TopAcross"},
        "Shaded": {"Probe": {"tint": "@shade 50%"}}}})");

    const Ref<SceneObject> root = Templates::Parse(R"({"Probe": 5, "look": "Wide Shaded", "size": 60})");

    // The looks and the object each mention Probe; they are merged into one component, not added
    // up.
    ASSERT_EQ(root->GetComponents<Probe>().size(), 1u);
    EXPECT_EQ(root->GetComponent<Probe>()->number, 5);
    // Shade is red at 50%, and the look takes 50% of that: 0.5 * 0.5 = 0.25. It wins over the tint
    // of "Plain", because "Shaded" is named last.
    EXPECT_EQ(root->GetComponent<Probe>()->tint, (Color{1, 0, 0, 0.25f}));
    // "TopAcross" stretches the width, so a single size of 60 sets the height and no extra width.
    EXPECT_EQ(root->GetRectTransform()->SizeDelta(), (Vector2{0, 60}));
}

TEST(Templates, BindsAReferenceByItsNameAndACallToTheNearestReceiver)
{
    Stage stage;
    stage.WriteContent("resources/Shop.asset", R"({"class": "Prices"})");
    // Both fields have a child of their own name, but a value that is written out, even null, goes
    // before it.
    const Ref<SceneObject> root = Instantiate(Templates::Parse(R"({"Probe": {"object": null, "prices": "Shop"},
        "children": [{"id": "peer", "Probe": {"onTap": {"op": "Add", "arg": 3}}}, {"id": "object"},
                     {"id": "prices", "Panel": {"onTap": "Clear"}, "Probe": {"object": "#"}},
                     {"id": "far", "Panel": {"onTap": "Clear"}}]})"));
    const Ref<Probe> probe = root->GetComponent<Probe>();
    const Ref<Probe> beside = root->FindChild("prices")->GetComponent<Probe>();

    EXPECT_EQ(probe->peer->Owner(), root->Child(0));
    EXPECT_FALSE(probe->object);
    EXPECT_EQ(probe->prices->Name(), "Shop");
    // Its own object has no child "peer", and the one beside it does not count.
    EXPECT_FALSE(beside->peer);
    EXPECT_EQ(beside->object, beside->Owner());

    probe->peer->onTap();
    root->FindChild("far")->GetComponent<Panel>()->onTap();
    // The probe on the same object is the nearest receiver: 7 + 3 = 10.
    EXPECT_EQ(probe->peer->number, 10);
    // "far" has no probe itself, so its call goes up to the root and clears that one. The probe on
    // "prices" is not on the way and keeps its 7.
    EXPECT_EQ(probe->number, 0);
    EXPECT_EQ(beside->number, 7);
}

TEST(Templates, AClassThatIsAddedToAnInstanceBindsToItsPartsUnlessTheFileHasItsOwn)
{
    Stage stage;
    stage.WriteContent("resources/Frame.template", R"({"children": [{"id": "object"}, {"id": "peer", "Probe": 1}]})");
    stage.WriteContent("resources/Window.template", R"({"template": "Frame"})");
    const Ref<SceneObject> root = Templates::Parse(
        R"({"template": "Window", "Probe": {}, "children": [{"id": "peer", "name": "Own", "Probe": 2}]})");

    // This child comes from "Frame", two templates down, and still counts as a part of the
    // instance.
    EXPECT_EQ(root->GetComponent<Probe>()->object, root->Child(0));
    // Both "Frame" and this file have a "peer"; the file's own, with 2, goes first.
    EXPECT_EQ(root->GetComponent<Probe>()->peer->number, 2);
}

TEST(Templates, LogsAFaultWithFileAndPlaceAndReadsTheRest)
{
    // The left text goes into the object "Bad", and the right one must occur in the log. In
    // "Screen" the id "root" is already taken, and naming "Screen" itself as a template would nest
    // it without end. The child "peer" without a probe is an error because the field peer binds to
    // it by name.
    const std::pair<std::string, std::string> cases[] = {
        {R"("Nothing": {})", "Nothing"},
        {R"("Prices": {})", "Prices cannot be made here"},
        {R"("Probe": {"numbr": 1})", "numbr"},
        {R"("Probe": {"number": "many"})", "Probe: number"},
        {R"("Probe": {"peer": "#nobody"})", "#nobody"},
        {R"("Probe": {"prices": "#root"})", "is no Prices"},
        {R"("Probe": {"prices": "Prices:Gone"})", "Prices:Gone"},
        {R"("id": "root")", "root"},
        {R"("activ": false)", "activ"},
        {R"("size": "large")", "size: "},
        {R"("at": "Middle")", "Middle"},
        {R"("position": [0, 3, 9], "size": 5)", "\"offset\" moves it"},
        {R"("Panel": 3)", "an object"},
        {R"("Probe": {"tint": "@mauve"})", "@mauve"},
        {R"("Probe": {"onTap": "Ad"})", "onTap: Nothing there has the operation \"Ad\""},
        {R"("Probe": {"onTap": {"on": "#root", "op": "Add"}})", "\"Add\""},
        {R"("Probe": {}, "children": [{"id": "peer"}])", "\"#peer\" is no Probe"},
        {R"("template": "Row", "#labl": {})", "#labl"},
        {R"("template": "Row", "children": [{"id": "label"}])", "\"#label\" amends it"},
        {R"("children": [{"look": "Plain"}])", "no look \"Plain\""},
        {R"("children": [3])", "an object"},
        {R"("children": [{"template": "Gone"}])", "Gone"},
        {R"("children": [{"template": "Screen"}])", "contains itself"},
    };
    for (const auto& [keys, expected] : cases) {
        // A new stage for each case, so that neither files nor logged lines carry over.
        Stage stage;
        stage.WriteContent("resources/Row.template", R"({"children": [{"id": "label"}]})");
        stage.WriteContent("resources/Screen.template",
                           R"({"id": "root", "name": "Root", "children": [{"name": "Bad", )" + keys +
                               R"(}, {"Probe": {"number": 1}}]})");

        // The faulty object keeps its place as child 0, and its neighbour is read in full.
        EXPECT_EQ(Resources::Load<SceneObject>("Screen")->Child(1)->GetComponent<Probe>()->number, 1);
        // Exactly one line per fault, with the file and the object's path in front.
        EXPECT_THAT(stage.TakeErrors(),
                    ElementsAre(AllOf(StartsWith("resources/Screen.template: Root/Bad: "), HasSubstr(expected))));
    }
}

TEST(Templates, RefusesAKeyThatStandsTwiceAndANameThatNoPathFinds)
{
    Stage stage;
    EXPECT_THAT([] { Templates::Parse("{\"children\": [\n{\"Probe\": 1, \"Probe\": 2}\n]}"); },
                ThrowsMessage<FormatError>(AllOf(HasSubstr("line 2"), HasSubstr("Probe"))));

    // A slash separates the steps of a path, so no reference could reach this name. It is logged,
    // and the parse does not throw.
    Templates::Parse(R"({"name": "Root", "children": [{"name": "Won/Lost"}]})");
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("\"Won/Lost\" has a slash")));
}

TEST(Templates, WritesATreeThatReadsBackAlike)
{
    Stage stage;
    stage.WriteContent("resources/A/Shop.asset", R"({"class": "Prices"})");
    stage.WriteContent("resources/B/Shop.asset", R"([["Day", {"class": "Prices"}], ["Night", {"class": "Prices"}]])");
    // Names alone cannot tell the targets apart here: there are two files called "Shop" and two
    // children called "Row", so the writer has to find references that are unique.
    const Ref<SceneObject> model = Templates::Parse(R"({"name": "Root", "size": [300, 40],
        "Probe": {"list": ["#a:Probe:1", "#b"], "prices": "Prices:B/Shop#Night"},
        "children": [
            {"id": "a", "name": "Row", "active": false, "position": [0, 0, 9], "at": [0, 0, 0.5, 0.5], "inset": -50,
             "Probe": [{}, {"enabled": false}]},
            {"id": "b", "name": "Row", "at": null, "rotation": [0, 90, 0], "Probe": {}}]})");

    const Ref<SceneObject> again = Templates::Parse(Templates::Write(*model));

    const Ref<Probe> probe = again->GetComponent<Probe>();
    // Writing calls the hook on the model itself, and just once.
    EXPECT_EQ(model->GetComponent<Probe>()->saves, 1);
    EXPECT_EQ(probe->prices->Name(), "Night");
    EXPECT_THAT(probe->list,
                ElementsAre(again->Child(0)->GetComponents<Probe>()[1], again->Child(1)->GetComponent<Probe>()));
    // The reference has to lead to the second probe on "a", the disabled one, and not to the
    // first.
    EXPECT_FALSE(probe->list[0]->IsEnabled());
    EXPECT_FALSE(again->Child(0)->IsActiveSelf());
    // The anchors span the lower left quarter, 150 by 20, whose middle is at (75, 10). Seen from
    // the parent's middle at (150, 20) that is (-75, -10). The inset of -50 widens it evenly and
    // so does not move it; 9 is the z of "position".
    EXPECT_EQ(again->Child(0)->GetTransform()->LocalPosition(), (Vector3{-75, -10, 9}));
    // Its parent has a rectangle, so the refusal must be written out or the child would gain one
    // on reading.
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
    // The count is already 1 in the file, so the hook ran before the fields were written.
    EXPECT_EQ(Resources::Load<Prices>("Saved")->saves, 1);

    // A component that lives in the scene belongs to no file, so there is no text that could name
    // it.
    prices->other = stage.Add<Probe>();
    EXPECT_THROW(Templates::Write(*prices), Error);
}

} // namespace
} // namespace engine
