#pragma once

#include <string>

// Lets every rule module answer that JSON until the test ends: for states and faults that the local kit never comes to
// with the shipped tuning. The question is a method, or a method and its first text or integer: "get salesOffers".
// It may also be a function of the kit that takes no arguments.
void FakeAnswer(const std::string& question, const std::string& json);
