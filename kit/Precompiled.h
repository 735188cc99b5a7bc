#pragma once

// Only speeds the build up: every file still includes what it uses.

#include "kit/core/Bag.h"
#include "kit/core/Errors.h"
#include "kit/core/Game.h"
#include "kit/core/Rule.h"

#include <boost/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <functional>
#include <map>
#include <numeric>
#include <optional>
#include <span>
#include <string>
#include <vector>
