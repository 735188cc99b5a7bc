#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/data/Marks.h"

namespace engine {
class Text;
}

// A badge that shows while there is something to count.
class PipWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(int64_t count);

    static void MarkFields(Marks<PipWidget>&);

    Ref<Text> countText;

private:
    BOOST_DESCRIBE_CLASS(PipWidget, (Component), (countText), (), ())
};

// Has nothing to do: each badge asks for its own count.
class BadgeManager : public PersistentSingleton<BadgeManager> {
    BOOST_DESCRIBE_CLASS(BadgeManager, (PersistentSingleton<BadgeManager>), (), (), ())
};
