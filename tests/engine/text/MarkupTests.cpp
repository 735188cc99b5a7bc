#include "engine/text/Markup.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

template<class T>
std::vector<T> Each(std::string_view source, T MarkedCharacter::* field)
{
    std::vector<T> values;
    for (const MarkedCharacter& character : MarkedText::Read(source, 20).characters)
        values.push_back(character.*field);
    return values;
}

TEST(Markup, TagsTakeNoPlaceAndCharactersKnowTheirSource)
{
    const struct {
        std::string source;
        std::string plain;
        std::vector<int> sourceIndexes;
    } cases[] = {
        {"", "", {}},
        {"a b", "a b", {0, 1, 2}},
        {"<color=#FF000080>a</color>b", "ab", {17, 26}},
        {"<color=#ff0><size=150%>12", "12", {23, 24}},
        {"<COLOR=\"red\">a<#B90909>b", "ab", {13, 23}},
        {"5 <sprite=0>", "5 \uFFFC", {0, 1, 2}},
        {"<sprite name=X>1", "\uFFFC1", {0, 15}},
        {"<sprite name=\"X\" color=\"#FFFFFFFF\">1", "\uFFFC1", {0, 35}},
        {"<link=\"a b\">x</link>y", "xy", {12, 20}},
        {"a\nb\r\nc<br>d", "a\nb\nc\nd", {0, 1, 2, 3, 5, 6, 10}},
        {"é랜8", "é랜8", {0, 2, 5}},
        {"</color>a", "a", {8}},
        {"<<#f00>a>", "<a>", {0, 7, 8}},
        {"<q>", "<q>", {0, 1, 2}},
    };
    for (const auto& [source, plain, sourceIndexes] : cases) {
        EXPECT_EQ(WithoutMarkup(source), plain);
        EXPECT_EQ(Each(source, &MarkedCharacter::sourceIndex), sourceIndexes) << source;
    }
}

TEST(Markup, WhatIsNoKnownTagShowsAsText)
{
    for (const char* source :
         {"<", "<>", "< >", "<=>", "1 < 2 > 0", "<color=red", "<color=nothing>", "<color=\"red>", "<#12>", "<size=big>",
          "<size=-5>", "<size=NaN>", "<size=>", "<sprite>", "<sprite=0 color=x>", "<link=a b>", "</sprite>"})
        EXPECT_EQ(WithoutMarkup(source), source);
}

TEST(Markup, TagsNestAndAnOpenOneHoldsToTheEnd)
{
    EXPECT_THAT(Each("a<color=red>b<#00F>c</color>d\ne", &MarkedCharacter::color),
                ElementsAre(std::nullopt, Colors::kRed, Colors::kBlue, Colors::kRed, Colors::kRed, Colors::kRed));
    EXPECT_THAT(Each("<size=150%>a<size=50%>b</size>c</size>d<size=7>e", &MarkedCharacter::size),
                ElementsAre(30, 10, 30, 20, 7));
    EXPECT_THAT(Each("<color=red><sprite=0><sprite=0 color=blue>", &MarkedCharacter::color),
                ElementsAre(Colors::kWhite, Colors::kBlue));
}

TEST(Markup, AnEscapedNameShowsItsBracketsAndLeavesTheRestAlone)
{
    for (const std::string name : {"<size=900%>Big", "</color>", "<lt>", "<<sprite=0>>", "a<color=blue"}) {
        const std::string line = "<color=red>" + EscapeMarkup(name) + "> wins";
        EXPECT_EQ(WithoutMarkup(line), name + "> wins");
        EXPECT_THAT(Each(line, &MarkedCharacter::color), testing::Each(Colors::kRed)) << name;
    }
}

} // namespace
} // namespace engine
