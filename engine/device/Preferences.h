#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small values that outlive the run. A change is on disk when the call returns; if the disk refuses it, the log has an
// error, the value holds for this run and the next change tries again.
// A key that is absent, or holds another kind of value, gives the fallback, which is never stored.
namespace engine::Preferences {

bool Has(std::string_view key);

int GetInt(std::string_view key, int fallback = 0);
int64_t GetInt64(std::string_view key, int64_t fallback = 0);
// An integer, and true only when it is exactly 1.
bool GetBool(std::string_view key, bool fallback = false);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = {});

// For both widths.
void SetInt(std::string_view key, int64_t);
void SetBool(std::string_view key, bool);
void SetFloat(std::string_view key, float);
void SetText(std::string_view key, std::string_view);

void Delete(std::string_view key);

} // namespace engine::Preferences
