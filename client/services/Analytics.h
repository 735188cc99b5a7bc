#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"

#include <string>

// Reports what the player does. So far it has only the operations that the session calls.
class Analytics {
public:
    static std::string GetUserId();

    static void HTTPResponseLog(int64_t request_success, int64_t response_code,
                                const vtDictionary<std::string, int64_t>& stats,
                                const vtDictionary<std::string, std::string>& headers);
};
