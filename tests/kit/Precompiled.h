#pragma once

#include "tests/kit/Kit.h"
