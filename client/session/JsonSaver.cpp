#include "client/session/JsonSaver.h"

#include "client/common/FileUtil.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"
#include "engine/device/FileRequest.h"
#include "engine/device/WebRequest.h"

namespace {

// No secret, but with another one no existing file can be read.
constexpr std::string_view kSalt = "Diamond Rally JSON saver salt 01";
constexpr size_t kVectorSize = EncryptedJsonSaver::IV_SIZE;

Bytes Encode(std::string_view json, ByteView key)
{
    if (key.empty())
        return Bytes(json.begin(), json.end());
    Bytes file = Crypto::RandomBytes(kVectorSize);
    const Bytes cipher = Crypto::Encrypt(AsBytes(json), key, file);
    file.insert(file.end(), cipher.begin(), cipher.end());
    return file;
}

std::string Decipher(ByteView file, ByteView key)
{
    if (file.size() < kVectorSize)
        throw FormatError("It is too short");
    std::string text(AsText(Crypto::Decrypt(file.subspan(kVectorSize), key, file.first(kVectorSize))));
    // One wrong key in 256 passes the check of the padding, but what it gives is no text.
    if (FromCodePoints(ToCodePoints(text)) != text)
        throw FormatError("The key is wrong or the file is damaged");
    return text;
}

std::string Decode(ByteView file, ByteView key, const std::string& path)
{
    try {
        return std::string(WithoutByteOrderMark(key.empty() ? std::string(AsText(file)) : Decipher(file, key)));
    } catch (const FormatError& error) {
        throw FormatError(Format("Cannot decipher '{0}': {1}", path, error.what()));
    }
}

Bytes Fetch(const std::string& address)
{
    WebRequest request(address);
    request.Finish();
    if (!request.Succeeded())
        throw FileError(Format("Cannot fetch '{0}': {1}", address, request.ErrorText()));
    return request.Body();
}

// No routine, because that would need an owner, and its answer would be lost when the owner is missing or stops it.
void WhenDone(const FileRequest& request, std::function<void()> answer)
{
    Engine::Post([request, answer = std::move(answer)] { request.IsDone() ? answer() : WhenDone(request, answer); });
}

std::optional<std::string> TextOf(const FileRequest& read, ByteView key, const std::string& path)
{
    if (read.Succeeded())
        return Decode(read.Content(), key, path);
    if (Files::Exists(path))
        throw FileError(read.ErrorText());
    return std::nullopt;
}

} // namespace

void JsonSaver::Save(const std::string& path, std::string_view json) const
{
    Files::WriteBytes(path, Encode(json, m_key));
}

std::optional<std::string> JsonSaver::Load(const std::string& path) const
{
    Log::Info(Format("jsonSaver loading {0}", path));
    if (FileUtil::IsAddress(path))
        return Decode(Fetch(path), m_key, path);
    if (!Files::Exists(path))
        return std::nullopt;
    return Decode(Files::ReadBytes(path), m_key, path);
}

void JsonSaver::Delete(const std::string& path) const
{
    Files::Delete(path);
}

void JsonSaver::SaveAsync(const std::string& path, std::string_view json, Callback<bool> onComplete) const
{
    const FileRequest write = FileRequest::Write(path, Encode(json, m_key));
    WhenDone(write, [write, onComplete] {
        if (!write.Succeeded())
            Log::Error(write.ErrorText());
        onComplete(write.Succeeded());
    });
}

void JsonSaver::LoadAsync(const std::string& path, Callback<std::optional<std::string>> onComplete) const
{
    if (FileUtil::IsAddress(path))
        throw ArgumentError(Format("Loading the address '{0}' across frames is not implemented", path));
    const FileRequest read = FileRequest::Read(path);
    WhenDone(read, [read, path, key = m_key, onComplete] {
        std::optional<std::string> text;
        Guard([&] { text = TextOf(read, key, path); });
        onComplete(text);
    });
}

EncryptedJsonSaver::EncryptedJsonSaver(ByteView keySeed)
    : JsonSaver(Crypto::DeriveKey(AsText(keySeed), AsBytes(kSalt), ITERATIONS, KEY_SIZE))
{}
