#pragma once

#include "client/Prelude.h"

#include <memory>
#include <typeinfo>

namespace GameServer {

// `Section<Timings> Timing = kNew;` starts out with a record that has its defaults.
inline constexpr struct NewSection {
} kNew;

[[noreturn]] void ThrowMissingSection(const std::type_info& section);

// A record within a document that may lack it. Using a missing one raises a MissingReferenceError that names its
// class. Copies share the record, which is constant through a constant section.
template<class Record>
class Section : public std::shared_ptr<Record> {
public:
    using std::shared_ptr<Record>::shared_ptr;

    Section() = default;
    Section(std::shared_ptr<Record> record)
        : std::shared_ptr<Record>(std::move(record))
    {}
    Section(NewSection)
        : Section(std::make_shared<Record>())
    {}

    Record& operator*() { return *Checked(); }
    const Record& operator*() const { return *Checked(); }
    Record* operator->() { return Checked(); }
    const Record* operator->() const { return Checked(); }

private:
    Record* Checked() const
    {
        if (!*this)
            ThrowMissingSection(typeid(Section));
        return this->get();
    }
};

} // namespace GameServer
