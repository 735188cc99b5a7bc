#include "kit/core/Errors.h"

namespace kit {

void Refuse(std::string_view reason)
{
    throw Refusal(std::string(reason));
}

void Require(bool condition, std::string_view reasonIfNot)
{
    if (!condition)
        Refuse(reasonIfNot);
}

std::string Quoted(std::string_view text)
{
    return '"' + std::string(text) + '"';
}

} // namespace kit
