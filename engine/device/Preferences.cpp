#include "engine/device/Preferences.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/data/Json.h"
#include "engine/device/Folders.h"

#include <utility>

namespace engine {

namespace {

class Store {
public:
    Store()
    {
        if (Files::Exists(m_file))
            Load();
    }

    const Json* Find(std::string_view key, Json::Kind kind) const
    {
        const Json* value = m_values.Find(key);
        return value && value->GetKind() == kind ? value : nullptr;
    }

    bool Has(std::string_view key) const { return m_values.Find(key) != nullptr; }

    void Set(std::string_view key, Json value)
    {
        const Json* old = m_values.Find(key);
        m_unsaved |= !old || *old != value;
        m_values.Set(key, std::move(value));
        Save();
    }

    void Remove(std::string_view key)
    {
        m_unsaved |= m_values.Remove(key);
        Save();
    }

private:
    // A damaged file must not keep the game from starting, but someone may still want to mend it.
    void Load()
    {
        const std::string text = Files::ReadText(m_file);
        try {
            m_values = Json(Json::Parse(text).Members());
        } catch (const FormatError& error) {
            const std::string copy = m_file.string() + ".damaged";
            Files::WriteText(copy, text);
            Log::Error(Format("The preferences start empty; the old ones are in '{0}': {1}", copy, error.what()));
            m_unsaved = true;
            Save();
        }
    }

    void Save()
    {
        if (!m_unsaved)
            return;
        Guard([this] {
            Files::WriteText(m_file, m_values.ToText(Json::Layout::Indented));
            m_unsaved = false;
        });
    }

    Files::Path m_file = Folders::EngineFile("preferences.json");
    Json m_values = Json::Object();
    bool m_unsaved = false;
};

} // namespace

bool Preferences::Has(std::string_view key)
{
    return Service<Store>().Has(key);
}

int Preferences::GetInt(std::string_view key, int fallback)
{
    const int64_t value = GetInt64(key, fallback);
    return std::in_range<int>(value) ? static_cast<int>(value) : fallback;
}

int64_t Preferences::GetInt64(std::string_view key, int64_t fallback)
{
    const Json* value = Service<Store>().Find(key, Json::Kind::Integer);
    return value ? value->AsInteger() : fallback;
}

bool Preferences::GetBool(std::string_view key, bool fallback)
{
    return GetInt64(key, fallback) == 1;
}

float Preferences::GetFloat(std::string_view key, float fallback)
{
    const Json* value = Service<Store>().Find(key, Json::Kind::Double);
    return value ? static_cast<float>(value->AsNumber()) : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback)
{
    const Json* value = Service<Store>().Find(key, Json::Kind::Text);
    return value ? value->AsText() : std::string(fallback);
}

void Preferences::SetInt(std::string_view key, int64_t value)
{
    Service<Store>().Set(key, value);
}

void Preferences::SetBool(std::string_view key, bool value)
{
    SetInt(key, value ? 1 : 0);
}

void Preferences::SetFloat(std::string_view key, float value)
{
    Service<Store>().Set(key, value);
}

// One byte that is no UTF-8 would make the whole file unreadable.
void Preferences::SetText(std::string_view key, std::string_view text)
{
    Service<Store>().Set(key, FromCodePoints(ToCodePoints(text)));
}

void Preferences::Delete(std::string_view key)
{
    Service<Store>().Remove(key);
}

} // namespace engine
