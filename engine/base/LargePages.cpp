#include "engine/base/LargePages.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>

namespace engine {

void UseLargePages()
{
    constexpr int kPage = 2 << 20;
    // More than the game needs. Only what is written to takes memory.
    constexpr int kHeap = 64 * kPage;

    // Another allocator, such as the address sanitizer's, has no such settings.
    if (!mallopt(M_TOP_PAD, kHeap))
        return;
    // From here on the heap no longer learns by itself that large buffers, too, come and go.
    mallopt(M_MMAP_THRESHOLD, 16 * kPage);

    // There is no room for it yet, so the heap grows.
    void* block = std::malloc(kPage);
    const uintptr_t firstPage = reinterpret_cast<uintptr_t>(block) / kPage + 1;
    madvise(reinterpret_cast<void*>(firstPage * kPage), kHeap, MADV_HUGEPAGE);
    std::free(block);
}

} // namespace engine
