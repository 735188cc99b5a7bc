#pragma once

#include "engine/base/Bytes.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

inline constexpr std::string_view kFileScheme = "file://";

// Begins with "http://" or "https://" and has no control characters.
bool IsWebAddress(std::string_view);

// A GET, started by the constructor and given up by the destructor. A routine can await it. Every failure is an answer.
class WebRequest {
public:
    enum class Result { Pending, Success, NetworkError, HttpError };

    // An http or https address, or "file://" and a path. A file arrives in the next frame; one that cannot be read is
    // a network error.
    explicit WebRequest(std::string address);
    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;
    ~WebRequest();

    const std::string& Address() const;
    Result GetResult() const;
    bool IsDone() const { return GetResult() != Result::Pending; }
    bool KeepWaiting() const { return !IsDone(); }
    bool Succeeded() const { return GetResult() == Result::Success; }
    // Stalls the frame until it is done.
    void Finish();

    // 200 for a file, 0 while no server has answered.
    int Status() const;
    // Empty unless it failed.
    const std::string& ErrorText() const;
    // What the server sent, also with an HTTP error. Empty until it is done, and after a network error.
    const Bytes& Body() const;
    // Without a byte order mark.
    std::string Text() const;

private:
    class Transfer;

    std::unique_ptr<Transfer> m_transfer;
};

} // namespace engine
