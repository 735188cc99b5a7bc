#include "platform/audio/Score.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/data/Json.h"

#include <algorithm>
#include <cmath>

namespace platform::audio {

using namespace engine;

namespace {

constexpr int kSoft = 68;
constexpr int kPlain = 96;
constexpr int kLoud = 120;
// A note ends a little ahead of the next, as a player would lift the finger.
constexpr double kHeldShare = 0.92;
constexpr double kTimeTolerance = 1e-6;

double Positive(double number, std::string_view what)
{
    if (number > 0 && std::isfinite(number))
        return number;
    throw FormatError(Format("{0} must be more than 0", what));
}

int KeyOf(std::string_view pitch)
{
    constexpr std::string_view kScale = "C D EF G A B";
    const size_t step = pitch.empty() ? kScale.npos : kScale.find(pitch.front());
    const int accidental = pitch.size() != 3 ? 0 : (pitch[1] == '#') - (pitch[1] == 'b');
    if (step == kScale.npos || pitch.size() != (accidental ? 3u : 2u) || pitch.back() < '0' || pitch.back() > '8')
        throw FormatError(Format("'{0}' is no note", pitch));
    return (pitch.back() - '0' + 1) * 12 + static_cast<int>(step) + accidental;
}

class PartReader {
public:
    PartReader(Score::Part& part, double beatSeconds)
        : m_part(part)
        , m_beat(beatSeconds)
        , m_step(beatSeconds)
        , m_held(beatSeconds * kHeldShare)
    {}

    void Read(std::string_view line)
    {
        for (const std::string& word : Split(line, " ", EmptyParts::Drop)) {
            if (word == "|")
                continue;
            const size_t colon = word.find(':');
            if (colon != word.npos)
                SetTimes(word.substr(colon + 1));
            AddChord(word.substr(0, colon));
            m_time += m_step;
        }
    }

    double Seconds() const { return m_time; }

private:
    void SetTimes(std::string_view times)
    {
        const auto seconds = [&](std::string_view beats) {
            return Positive(ParseNumber<double>(beats), "A note's length") * m_beat;
        };
        const size_t tilde = times.find('~');
        m_step = seconds(times.substr(0, tilde));
        m_held = tilde == times.npos ? m_step * kHeldShare : seconds(times.substr(tilde + 1));
    }

    void AddChord(std::string_view chord)
    {
        if (chord == "r")
            return;
        const int velocity = chord.ends_with('!') ? kLoud : chord.ends_with('?') ? kSoft : kPlain;
        chord.remove_suffix(velocity != kPlain);

        const std::optional<int> drum = m_part.instrument.drum;
        if (drum && chord != "x")
            throw FormatError(Format("A drum plays 'x', not '{0}'", chord));
        for (const std::string& pitch : Split(chord, "+"))
            AddNote(drum ? *drum : KeyOf(pitch), velocity);
    }

    // A key that is still down is lifted first, or the end of the old note would cut the new one short.
    void AddNote(int key, int velocity)
    {
        for (Score::Note& note : m_part.notes)
            if (note.key == key)
                note.held = std::min(note.held, m_time - note.start);
        m_part.notes.push_back({m_time, m_held, key, velocity});
    }

    Score::Part& m_part;
    double m_beat;
    double m_step;
    double m_held;
    double m_time = 0;
};

void RepeatToFill(Score::Part& part, double partSeconds, double roundSeconds)
{
    const int times = RoundHalfUp(roundSeconds / partSeconds);
    if (times < 1 || std::abs(times * partSeconds - roundSeconds) > kTimeTolerance)
        throw FormatError(Format("The part of the {0} does not fill the loop evenly", part.name));

    const std::vector<Score::Note> once = part.notes;
    for (int i = 1; i < times; ++i) {
        for (Score::Note note : once) {
            note.start += i * partSeconds;
            part.notes.push_back(note);
        }
    }
}

Score::Part ReadPart(const Json& json, const Score& score, double beatSeconds)
{
    const std::string& name = json.At(0).AsText();
    Score::Part part{name, Score::Instrument::Named(name), json.At(1).AsNumber()};
    PartReader reader(part, beatSeconds);
    for (size_t line = 2; line < json.Items().size(); ++line)
        reader.Read(json.At(line).AsText());

    if (score.loops)
        RepeatToFill(part, reader.Seconds(), score.seconds);
    else if (reader.Seconds() > score.seconds + kTimeTolerance)
        throw FormatError(Format("The part of the {0} is longer than the sound", name));
    return part;
}

} // namespace

double GainOf(double decibels)
{
    return std::pow(10, decibels / 20);
}

Score Score::Parse(const Json& json)
{
    return Parse(json, json.At("parts"));
}

Score Score::Parse(const Json& json, const Json& parts)
{
    const Json* tempo = json.Find("tempo");
    const Json* opening = json.Find("opening");
    const Json* rise = json.Find("rise");
    const Json* fade = json.Find("fade");
    const Json* loops = json.Find("loops");
    const double beatSeconds = tempo ? 60 / Positive(tempo->AsNumber(), "The tempo") : 1;

    Score score;
    score.seconds = Positive(json.At("length").AsNumber(), "The length") * beatSeconds;
    score.openingSeconds = opening ? Positive(opening->AsNumber(), "The opening") * beatSeconds : 0;
    if (score.openingSeconds >= score.seconds)
        throw FormatError("The opening is as long as the sound");
    score.riseSeconds = rise ? Positive(rise->AsNumber(), "The rise") : 0;
    score.fadeSeconds = fade ? Positive(fade->AsNumber(), "The fade") : score.seconds / 4;
    score.loops = loops && loops->AsBool();
    for (const Json& part : parts.Items())
        score.parts.push_back(ReadPart(part, score, beatSeconds));
    return score;
}

Score Score::Transposed(int semitones) const
{
    Score score = *this;
    for (Part& part : score.parts)
        for (Note& note : part.notes)
            note.key += part.instrument.drum ? 0 : semitones;
    return score;
}

} // namespace platform::audio
