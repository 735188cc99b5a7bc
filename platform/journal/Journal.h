#pragma once

#include "engine/data/Json.h"

#include <filesystem>

// What the local services were asked to do, one line of JSON for each call, in "journal.jsonl" of the persistent
// folder. It is kept for developers and tests only: until someone opens it, nothing is written.
namespace platform::Journal {

struct Entry {
    int64_t frame = 0;
    std::string service;
    std::string operation;
    // An object.
    engine::Json arguments;
};

// A file that would grow beyond this becomes "journal.old.jsonl", in place of the one before it.
constexpr size_t kMaxFileSize = 1 << 20;

// For the rest of this run of the engine. What earlier runs wrote stays.
void Open();
// Never throws: a journal that cannot be written says so once, and closes.
void Write(std::string_view service, std::string_view operation, engine::Json::Object arguments = {});
// Both files, oldest first.
std::vector<Entry> Read();

std::filesystem::path File();

} // namespace platform::Journal
