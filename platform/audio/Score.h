#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Json;
}

namespace platform::audio {

// The factor by which so many decibels change a sample.
double GainOf(double decibels);

// A sound, written down:
//
//     {"tempo": 120, "length": 4, "parts": [
//       ["Trumpet", -18, "G4:0.5 C5 E5 G5:2"],
//       ["Snare", -26, "x:0.25 x? x? x? x!:1"]]}
//
//     "tempo"    beats a minute. Without it a beat is a second
//     "length"   in beats
//     "loops"    it goes round until it is stopped, and a shorter part is repeated to fill the round
//     "opening"  the beats of a loop that are played only once
//     "rise"     the seconds in which it swells up from silence. By default it begins as its instruments do
//     "fade"     the seconds of a soft stop and, unless it loops, of its ending. By default a quarter of the length
//     "parts"    each an instrument (Instruments.cpp), its volume, and one or more lines of notes. The volume is that
//                of the part's loudest moment, in decibels below full scale, however loud the instrument is by nature
//
// The notes:
//     C4 F#4 Bb3   pitches; C4 is middle C      C4+E4+G4   a chord
//     x            a stroke of a drum           r          a rest
//     C4! C4?      louder and softer            |          a bar line, for the reader
//     C4:0.5       this and the following notes take half a beat; the first ones take a whole
//     C4:0.5~2     and each is held for two beats, on into the next ones, or until it is played again
struct Score {
    struct Instrument {
        int program = 0;
        // The key of the drum kit, for an instrument that is one of its drums.
        std::optional<int> drum;

        // Throws for an unknown name.
        static Instrument Named(std::string_view);
    };

    // Times are seconds; key and velocity are MIDI's.
    struct Note {
        double start = 0;
        double held = 0;
        int key = 0;
        int velocity = 0;

        bool operator==(const Note&) const = default;
    };

    struct Part {
        std::string name;
        Instrument instrument;
        double volume = 0;
        std::vector<Note> notes;
    };

    // Throws an error that names what it cannot read.
    static Score Parse(const engine::Json&);
    // With these parts in place of its own.
    static Score Parse(const engine::Json&, const engine::Json& parts);
    // Drums stay as they are.
    Score Transposed(int semitones) const;

    double seconds = 0;
    double openingSeconds = 0;
    double riseSeconds = 0;
    double fadeSeconds = 0;
    bool loops = false;
    std::vector<Part> parts;
};

} // namespace platform::audio
