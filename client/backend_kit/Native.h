#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "kit/boundary/qsdkplugin.h"

#include <atomic>

namespace QSDK {

// The door to the kit's library: it knows whether there is a session, and tells the kit when that ends.
class Native : public Component {
public:
    // Made on first use; empty once the game quits.
    static Ref<Native> Instance();

    // A session lasts until this component is destroyed or, when the game quits, until every other object is gone, so
    // that quit and destroy hooks can still use the kit.
    static void Init();
    static void Term() { s_session = kNoSession; }

    // Any thread may ask these two. No two sessions of a process have the same number.
    static bool Initialized() { return s_session != kNoSession; }
    static int Session() { return s_session; }

    static void RequireSession();

    template<class Result, class... Parameters, class... Args>
    static Result Call(Result (*entryPoint)(Parameters...), Args... arguments)
    {
        RequireSession();
        return entryPoint(arguments...);
    }

    // The kit first announces the size of a text and then copies it.
    template<class... Ids>
    static std::string ReadText(int64_t (*sizeOf)(Ids...), auto copy, Ids... ids)
    {
        std::string text(std::max<int64_t>(sizeOf(ids...), 0), '\0');
        copy(ids..., text.data(), std::ssize(text));
        return text;
    }

    // Reads a text that the kit handed over, and releases it. For any thread.
    static std::string TakeText(int64_t id);

private:
    static constexpr int kNoSession = 0;

    static void EndSession(void (*notice)());

    void OnQuit() override;
    void OnDestroy() override;

    static inline std::atomic<int> s_session = kNoSession;

    BOOST_DESCRIBE_CLASS(Native, (Component), (), (), ())
};

} // namespace QSDK
