#include "engine/base/Error.h"
#include "platform/audio/Bank.h"

#include <gmock/gmock.h>

namespace platform::audio {
namespace {

using namespace testing;

Score ScoreOf(const std::string& keys)
{
    return *Bank::Parse(R"({"sounds": {"Jingle": {"events": [], )" + keys + "}}}").sounds.at(0).scores.at(0);
}

TEST(Bank, NotesKeepTheirLengthUntilAnotherIsGivenAndAShortPartFillsItsLoop)
{
    using Note = Score::Note;
    const Score score = ScoreOf(R"("tempo": 120, "length": 4, "loops": true, "parts": [
        ["Organ", -20, "C4:0.5~2 r |", "F#4+Bb3! A4?:2.5~1"], ["Snare", -30, "r x:1~1"]])");

    EXPECT_EQ(score.seconds, 2);
    EXPECT_THAT(score.parts.at(0).notes,
                ElementsAre(Note{0, 1, 60, 96}, Note{0.5, 1, 66, 120}, Note{0.5, 1, 58, 120}, Note{0.75, 0.5, 69, 68}));
    EXPECT_THAT(score.parts.at(1).notes, ElementsAre(Note{0.5, 0.5, 38, 96}, Note{1.5, 0.5, 38, 96}));
    EXPECT_EQ(score.Transposed(2).parts[0].notes[0].key, 62);
    EXPECT_EQ(score.Transposed(2).parts[1].notes[0].key, 38);
}

TEST(Bank, AHeldNoteEndsWhereItsKeyIsStruckAgain)
{
    const Score score = ScoreOf(R"("length": 5, "parts": [["Harp", -20, "C4:1~3 E4 C4"]])");

    EXPECT_THAT(score.parts.at(0).notes,
                ElementsAre(FieldsAre(0, 2, 60, _), FieldsAre(1, 3, 64, _), FieldsAre(2, 3, 60, _)));
}

TEST(Bank, AFaultNamesItsSoundAndWhatIsWrong)
{
    const std::pair<std::string, std::string> cases[] = {
        {R"("length": 1, "parts": [["Kazoo", -20, "C4"]])", "no instrument 'Kazoo'"},
        {R"("length": 1, "parts": [["Organ", -20, "H4"]])", "'H4' is no note"},
        {R"("length": 1, "parts": [["Organ", -20, "C44"]])", "'C44' is no note"},
        {R"("length": 1, "parts": [["Organ", -20, "C4+"]])", "'' is no note"},
        {R"("length": 1, "parts": [["Organ", -20, "C4:0"]])", "length must be more than 0"},
        {R"("length": 1, "parts": [["Snare", -20, "C4"]])", "not 'C4'"},
        {R"("length": 1, "parts": [["Organ", -20, "C4 D4"]])", "longer than the sound"},
        {R"("length": 3, "loops": true, "parts": [["Organ", -20, "C4 D4"]])", "does not fill the loop"},
        {R"("length": 3, "loops": true, "parts": [["Organ", -20]])", "does not fill the loop"},
        {R"("length": 2, "loops": true, "opening": 2, "parts": [])", "opening is as long"},
        {R"("parts": [])", "length"},
    };
    for (const auto& [keys, message] : cases)
        EXPECT_THAT([&] { ScoreOf(keys); },
                    ThrowsMessage<engine::FormatError>(AllOf(HasSubstr("'Jingle'"), HasSubstr(message))));
}

} // namespace
} // namespace platform::audio
