#pragma once

#include "client/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Event.h"
#include "engine/data/JsonMapping.h"

#include <optional>
#include <string>

// Reads and writes JSON texts as files. A failed save keeps the old file.
class JsonSaver {
public:
    JsonSaver() = default;

    void Save(const std::string& path, std::string_view json) const;
    // None when there is no such file. A path with "://" is fetched, which stalls the frame.
    std::optional<std::string> Load(const std::string& path) const;
    void Delete(const std::string& path) const;

    // Both answer once, in a later frame, and may outlast the saver. A failure is logged, and the answer is false or
    // none. They keep their order among themselves, but the calls above do not wait for them.
    void SaveAsync(const std::string& path, std::string_view json, Callback<bool> onComplete) const;
    // Only for files.
    void LoadAsync(const std::string& path, Callback<std::optional<std::string>> onComplete) const;

    template<class T>
    void ConvertAndSave(const std::string& path, const T& data) const
    {
        Save(path, WriteJson(data, Dialect::Engine).ToText());
    }

    // Overwrites the fields that the file has. False when it is missing or empty.
    template<class T>
    bool LoadAndConvert(const std::string& path, T& data) const
    {
        const std::optional<std::string> text = Load(path);
        if (!text || text->empty())
            return false;
        ReadJsonInto(Json::Parse(*text), data, Dialect::Engine);
        return true;
    }

protected:
    explicit JsonSaver(Bytes key)
        : m_key(std::move(key))
    {}

private:
    // Empty for plain files.
    Bytes m_key;
};

// Its files are a new initialisation vector followed by the enciphered text. They carry no checksum: loading a damaged
// one, or one of other key material, may throw FormatError or may answer a garbled text.
class EncryptedJsonSaver : public JsonSaver {
public:
    static constexpr size_t IV_SIZE = 16;
    static constexpr size_t KEY_SIZE = 32;
    static constexpr int ITERATIONS = 1000;

    explicit EncryptedJsonSaver(ByteView keySeed);
};
