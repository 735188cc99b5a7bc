#pragma once

#include "kit/core/Rule.h"

namespace kit {

// The other side of the rule tables: finding what they registered.

struct RegisteredFunction {
    RuleKind kind;
    Rule rule;
    bool isCheat;
};

constexpr ObjectHandle kRegistry{1};

// Null for an unknown name.
const RegisteredFunction* FindFunction(Text name);
// These throw for an unknown name or handle.
ObjectHandle GetModule(Text name);
const Rule& GetMethod(ObjectHandle module, Text name);
// Null for an object that is no box.
SharedJson Unbox(ObjectHandle);

// Names registered twice and unknown modules. Tables register while the library loads, when nobody can be told.
const Ids& RegistrationFaults();

} // namespace kit
