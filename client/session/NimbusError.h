#pragma once

#include "client/Prelude.h"

#include <string>

struct NimbusError {
    std::string responseCode;
    // The kind, such as "BadConnection". It chooses the dialog.
    std::string error;
    // The backend operation that failed.
    std::string trackerName;
    std::string message;
    std::string backTrace;
};
