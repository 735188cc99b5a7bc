#pragma once

#include "client/Prelude.h"

#include <string>

namespace StringFormatExtensions {

// The short form of an amount: "9999", "12.5K", "1.5M".
std::string FormatPrice(double price);

} // namespace StringFormatExtensions
