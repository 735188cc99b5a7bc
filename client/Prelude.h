#pragma once

// Every header of the client includes this one: the game speaks the engine's words without a prefix.

namespace engine {}

using namespace engine;
