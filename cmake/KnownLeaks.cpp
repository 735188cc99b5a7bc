// Part of every program of the test build that can open a window: the leak checker looks for these two only there.

// SDL never shuts its connection to the desktop's bus down, and the software driver loses hold of a buffer of the
// last multisampled picture.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so\nleak:swrast_dri.so\n";
}

// What a graphics driver keeps for good would look leaked once it is unloaded, and under no name to suppress it by.
extern "C" int dlclose(void*)
{
    return 0;
}
