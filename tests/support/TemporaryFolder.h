#include "engine/base/TemporaryFolder.h"
