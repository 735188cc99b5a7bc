#pragma once

#include "engine/data/Type.h"

namespace engine {

// Gives a copied reference its target. It is not asked about empty references.
using ReferenceMapping = std::function<Tracked*(Tracked*)>;

// Makes the value 0, false, empty or none, whatever a constructor would set; a record's fields each become so, or their
// declared default.
void ResetValue(const Type&, void* value);
void ResetField(const RecordField&, void* record);

// A deep copy: what a shared pointer holds is cloned, so such pointers must form no cycle. Of a record only the
// described fields are copied, then its after-reading hooks run. Without a mapping references keep their targets.
// The two values must be different objects.
void CopyValue(const Type&, const void* from, void* to, const ReferenceMapping& = {});

// A value of a type that is only known at run time.
class TemporaryValue {
public:
    explicit TemporaryValue(const Type&);

    void* Get() const { return m_value.get(); }

private:
    std::unique_ptr<void, void (*)(void*)> m_value;
};

} // namespace engine
