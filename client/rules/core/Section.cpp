/*
 * Raises the error for a missing section outside the template, naming the section's type.
 */
#include "client/rules/core/Section.h"

#include "engine/base/Error.h"
#include "engine/base/TypeName.h"

namespace GameServer {

void ThrowMissingSection(const std::type_info& section)
{
    throw MissingReferenceError("The document lacks its " + TypeName(section) + ".");
}

} // namespace GameServer
