/*
 * Describes a call as a tree: the object and the parameters are themselves TuningFunction records,
 * down to literals that carry their value as text.
 */
#pragma once

#include "client/Prelude.h"
#include "client/rules/core/Section.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// Keep the order, since TuningCallerExtensions.cpp tests kinds by range: Instance_Function to
// Static_Variable are members, and what follows is a literal.
BOOST_DEFINE_ENUM_CLASS(TuningFunctionType, Instance_Function, Instance_Getter, Instance_Variable, Static_Function,
                        Static_Getter, Static_Variable, Bool, Int, Long, Float, Double, String, Void)
BOOST_DEFINE_ENUM_CLASS(TuningFunctionAccessibility, Public, Private, Both)

// A call or a literal, as tuning describes it. TuningCallerExtensions.h gives it its meaning.
struct TuningFunction {
    TuningFunctionType FunctionType = TuningFunctionType::Instance_Function;
    std::string FunctionClass;
    std::string FunctionName;
    // Plays no part in finding the callable.
    TuningFunctionAccessibility FunctionAccessibility = TuningFunctionAccessibility::Public;
    Section<TuningFunction> FunctionCaller;
    std::vector<TuningFunction> FunctionParameter;
    std::string FunctionValue;
};

BOOST_DESCRIBE_STRUCT(TuningFunction, (),
                      (FunctionType, FunctionClass, FunctionName, FunctionAccessibility, FunctionCaller,
                       FunctionParameter, FunctionValue))

} // namespace GameServer
