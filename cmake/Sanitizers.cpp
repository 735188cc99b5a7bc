// Part of every program of the test build that has the engine.

// The game makes so many small objects that the defaults cost a quarter of the tests' time: thirty frames kept for each
// allocation, 4 KB of it filled, and 256 MB held back before any of it is used again.
//
// The search for leaks takes a library's thread-local block that happens to begin 16 bytes into a page for one of an
// old C library, and crashes ("Tracer caught signal 11"). It needs no such block, so it is told of none.
extern "C" const char* __asan_default_options()
{
    return "malloc_context_size=8:max_malloc_fill_size=256:quarantine_size_mb=32:thread_local_quarantine_size_kb=64"
           ":intercept_tls_get_addr=0";
}

// SDL never shuts its connection to the desktop's bus down, the software driver loses hold of a buffer of the last
// multisampled picture (on Debian 13 in libgallium), and each new synthesizer of what it tells GLib.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libdbus-1.so\nleak:swrast_dri.so\nleak:libgallium\nleak:libglib-2.0.so\n";
}

// What a graphics driver keeps for good would look leaked once it is unloaded, and under no name to suppress it by.
extern "C" int dlclose(void*)
{
    return 0;
}
