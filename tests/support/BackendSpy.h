#pragma once

#include "client/backend_kit/Param.h"

#include <deque>
#include <string>
#include <vector>

// Stands in front of the kit's functions, to see what the session sends and to answer as the local kit never does.
// It starts afresh with every engine.
struct BackendSpy {
    // Answers the oldest held request. An empty text is an answer without JSON.
    void Answer(bool success, std::string_view json, std::string_view error);
    // Stops holding, and lets the kit have what was held.
    void PassOn();

    std::vector<std::string> TakeRequests() { return std::exchange(requests, {}); }

    // As "Name(first, second)": the requests without their object, and every other call.
    std::vector<std::string> requests;
    std::vector<std::string> calls;

    // While this is set, requests do not reach the kit, and what they answer at once is this JSON.
    bool holds = false;
    std::string immediateResult;
    std::deque<std::vector<Param>> held;
};

extern BackendSpy backend;
