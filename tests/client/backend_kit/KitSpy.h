#pragma once

#include "kit/boundary/qsdkplugin.h"

#include <functional>
#include <string>
#include <vector>

// Stands in front of a few entry points of the library, to see what arrives and to answer what the local kit never
// does. It starts afresh with every engine.
struct KitSpy {
    // "Init", "Started", "Focus 0", "Quit" ...
    std::vector<std::string> notices;
    const QSDKCallbackTable* callbacks = nullptr;
    double tickTime = 0;
    double tickDelta = 0;
    // How often the queue is still said to hold commands of an old version.
    int oldVersionAnswers = 0;
    bool failsNextPost = false;
    // Takes the kit's place when set.
    std::function<void(QSDKTeamCompletion, QSDKRequestCompletion)> createTeam;
    // What "NimbusTimeTryInit" answers.
    int64_t timeState = 0;
};

extern KitSpy kitSpy;
