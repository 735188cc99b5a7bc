#pragma once

// Only speeds the build up: every file still includes what it uses.

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <algorithm>
#include <any>
#include <array>
#include <atomic>
#include <charconv>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <source_location>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>
