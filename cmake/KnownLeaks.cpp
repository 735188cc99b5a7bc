// Part of every program of the test build that can open a window: the leak checker looks for these two only there.

// SDL never shuts its connection to the desktop's bus down.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so\n";
}

// What a graphics driver keeps for good would look leaked once it is unloaded, and under no name to suppress it by.
extern "C" int dlclose(void*)
{
    return 0;
}
