#pragma once

#include "platform/audio/Score.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform::audio {

// A file of sounds: JSON with comments, every key optional.
//
//     {"buses": ["bus:/", "bus:/SoundEffects"],
//      "sounds": {
//        "Peg": {"length": 0.4, "parts": [["Xylophone", -22, "C5:0.2"]],
//                "events": ["event:/Pegball/Peg", "event:/Pegball/Post"]}},
//      "lines": {"VO_Ann_Single": [3, 1.2]}}
//
// A sound is a score (Score.h) with these keys besides:
//     "events"      the paths that play it
//     "bus"         by default "bus:/SoundEffects"
//     "ducks"       buses that are quieter while it plays, each with its decibels: {"bus:/Music": -9}. They take the
//                   sound's fade to go down and to come back
//     "parameter"   a parameter of its events that moves its pitch,
//     "semitones"   and by how much at the values 0, 1, 2 and so on. Without a parameter the pitches take turns
//     "takes"       further lists of parts, which take turns with "parts"
//
// The lines are the audio table. Here "VO_Ann_Single_01" to "_03" last 1.2 seconds each. None is recorded: a line only
// takes its time.
struct Bank {
    struct Duck {
        std::string bus;
        float volume = 1;
    };

    struct Entry {
        std::string name;
        std::vector<std::string> events;
        std::string bus;
        std::vector<Duck> ducks;
        std::string parameter;
        // One for each value of the parameter, or those that take turns. Never none.
        std::vector<std::shared_ptr<const Score>> scores;
    };

    struct Line {
        std::string key;
        double seconds = 0;
    };

    // Throws an error that names the faulty sound.
    static Bank Parse(std::string_view text);

    std::vector<std::string> buses;
    std::vector<Entry> sounds;
    std::vector<Line> lines;
};

} // namespace platform::audio
