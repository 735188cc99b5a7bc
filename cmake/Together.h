#pragma once

// The game compiles several client files as one. What each of them calls kReload then gets a name of its own.
#define JOIN_NAMES(name, source) name##_##source
#define NAME_OF(name, source) JOIN_NAMES(name, source)
#define kReload NAME_OF(kReload, SOURCE)
