/*
 * Tests FindScreenFaults on small screens written as JSON. FaultsOf builds one on a stage of its
 * own, runs a frame and returns the faults as plain strings, which outlive the stage. One test
 * wants exactly one fault from each screen, the other none from a screen whose parts come close to
 * being faults.
 */
#include "client/Prelude.h"
#include "engine/controls/Button.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "tests/engine/ui/Screens.h"
#include "tests/support/Stage.h"
#include "tests/tour/guide/ScreenFaults.h"

#include <gmock/gmock.h>

namespace {

using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

// A client component for the reference check: its references are left unset, so caption is a
// fault, while footnote is marked and is none.
struct Nameplate : Button {
    Ref<Text> caption;
    Ref<Text> footnote;

    static void MarkFields(Marks<Nameplate>& marks) { marks[&Nameplate::footnote].EmptyByDefault(); }

    BOOST_DESCRIBE_CLASS(Nameplate, (Button), (caption, footnote), (), ())
};

// CheckReferences passes over classes that are not registered.
REGISTER_CLASS(Nameplate);

std::vector<std::string> FaultsOf(const std::string& children)
{
    Stage stage(Stage::Content::Shipped);
    OpenCanvas(children);
    stage.Frame();
    return FindScreenFaults();
}

TEST(ScreenFaults, EachIsFoundAndNamed)
{
    // Left open at the end: the cases that use it add the closing brace, one after an offset, the
    // other before a second object.
    const std::string button = R"({"name": "A", "template": "Button", "Button": "Select")";
    const std::pair<std::string, std::string> cases[] = {
        {R"({"name": "A", "look": "Body", "size": 600, "Localiser": "NOWHERE"})", "a term or a placeholder"},
        {R"({"name": "A", "look": "Body", "size": 600, "Text": "Win STORE_COINS"})", "a term or a placeholder"},
        {R"({"name": "A", "look": "Body", "size": 600, "Text": "Win {0} games"})", "a term or a placeholder"},
        {R"({"name": "A", "size": [200, 20], "Text": "Win three games in a row"})", "overflows"},
        {R"({"name": "A", "look": "Title", "size": [300, 80], "Text": "Win three games in a row"})", "too small"},
        {R"({"name": "A", "size": 100, "Image": {}})", "no picture"},
        {R"({"name": "A", "size": 100, "ScrollView": {}})", "no content"},
        {R"({"name": "A", "template": "Button"})", "bound to nothing"},
        {button + R"(, "offset": [540, 0]})", "off the screen"},
        {button + R"(}, {"name": "B", "look": "Panel", "size": 500, "Box": {"takesTouches": true}})",
         "covered by Canvas/B"},
        {R"({"name": "A", "size": 100, "Nameplate": {}})", "Nameplate.caption is unset"},
    };
    // ElementsAre with one matcher wants one fault and no more, so a new case must not trip a
    // second check.
    for (const auto& [children, complaint] : cases)
        EXPECT_THAT(FaultsOf(children), ElementsAre(AllOf(StartsWith("Canvas/A: "), HasSubstr(complaint)))) << children;
}

TEST(ScreenFaults, WhatIsMeantIsNone)
{
    // The tall first entry pushes the second down the list, the popup comes after "Under" to lie
    // over it, and "1 < 2" has a sign that begins no tag.
    EXPECT_THAT(FaultsOf(R"(
        {"template": "ScrollList", "#content": {"children": [
            {"template": "Button", "Button": "Select", "size": [276, 1900]},
            {"template": "Button", "Button": "Select"}]}},
        {"name": "Under", "template": "Button", "Button": "Select"},
        {"template": "Popup", "#title": {"Text": "1 < 2"}, "#closeButton": {"Button": "Select"}})"),
                IsEmpty());
}

} // namespace
