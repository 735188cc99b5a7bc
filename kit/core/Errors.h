#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace kit {

// Something that should never happen: bad tuning, a bad argument, an unknown name. The call changes nothing, answers
// nothing, and is reported to the client's error handler.
struct Error : std::runtime_error {
    using runtime_error::runtime_error;
};

// The player may not do this: no money, no stock, not yet. The call changes nothing and gives its refusal answer; a
// request is answered with the reason as its error text.
struct Refusal : std::runtime_error {
    using runtime_error::runtime_error;
};

[[noreturn]] void Refuse(std::string_view reason);
void Require(bool condition, std::string_view reasonIfNot);

std::string Quoted(std::string_view);

} // namespace kit
