#include "engine/device/WebRequest.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Ref.h"
#include "engine/base/Strings.h"
#include "engine/core/Engine.h"

#include <curl/curl.h>

#include <algorithm>
#include <optional>

namespace engine {

namespace {

// One exchange with a server. It never blocks unless asked to, so the main thread can drive it.
class Download {
public:
    explicit Download(const std::string& address);
    Download(const Download&) = delete;
    ~Download();

    // Does what can be done now, and answers how it ended once it has.
    std::optional<CURLcode> Advance();
    void WaitForNews() { curl_multi_poll(m_driver, nullptr, 0, 1000, nullptr); }
    int Status() const;
    Bytes TakeBody() { return std::move(m_body); }

private:
    static size_t Receive(char* data, size_t, size_t count, void* self) noexcept;

    CURLM* m_driver = curl_multi_init();
    CURL* m_request = curl_easy_init();
    Bytes m_body;
};

Download::Download(const std::string& address)
{
    constexpr long kPatienceInSeconds = 30;
    curl_easy_setopt(m_request, CURLOPT_URL, address.c_str());
    // Also binds redirects: a server must not send us to a local file.
    curl_easy_setopt(m_request, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(m_request, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(m_request, CURLOPT_MAXREDIRS, 16L);
    curl_easy_setopt(m_request, CURLOPT_CONNECTTIMEOUT, kPatienceInSeconds);
    curl_easy_setopt(m_request, CURLOPT_LOW_SPEED_TIME, kPatienceInSeconds);
    curl_easy_setopt(m_request, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(m_request, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_request, CURLOPT_WRITEFUNCTION, &Download::Receive);
    curl_easy_setopt(m_request, CURLOPT_WRITEDATA, this);
    curl_multi_add_handle(m_driver, m_request);
}

Download::~Download()
{
    curl_multi_remove_handle(m_driver, m_request);
    curl_easy_cleanup(m_request);
    curl_multi_cleanup(m_driver);
}

std::optional<CURLcode> Download::Advance()
{
    int count = 0;
    if (!m_request || curl_multi_perform(m_driver, &count) != CURLM_OK)
        return CURLE_FAILED_INIT;
    const CURLMsg* end = curl_multi_info_read(m_driver, &count);
    return end ? std::optional(end->data.result) : std::nullopt;
}

int Download::Status() const
{
    long status = 0;
    curl_easy_getinfo(m_request, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
}

size_t Download::Receive(char* data, size_t, size_t count, void* self) noexcept
{
    Bytes& body = static_cast<Download*>(self)->m_body;
    body.insert(body.end(), data, data + count);
    return count;
}

} // namespace

class WebRequest::Transfer : public Tracked {
public:
    explicit Transfer(std::string);

    void Advance();
    void Finish();

    const std::string address;
    Result result = Result::Pending;
    int status = 0;
    std::string error;
    Bytes body;

private:
    struct Pending {
        Pending();

        std::vector<Ref<Transfer>> transfers;
    };

    void ReadFile();
    void EndDownload(CURLcode);
    void Fail(Result, std::string text);

    std::optional<Download> m_download;
};

WebRequest::Transfer::Pending::Pending()
{
    Engine::Current().Join(FrameStep::Arrivals, [this] {
        std::erase_if(transfers, [](const Ref<Transfer>& each) { return !each || each->result != Result::Pending; });
        for (const Ref<Transfer>& transfer : transfers)
            transfer->Advance();
    });
}

WebRequest::Transfer::Transfer(std::string from)
    : address(std::move(from))
{
    Service<Pending>().transfers.push_back(this);
    if (IsWebAddress(address))
        m_download.emplace(address);
}

void WebRequest::Transfer::Advance()
{
    if (address.starts_with(kFileScheme))
        return ReadFile();
    if (!m_download)
        return Fail(Result::NetworkError, Format("'{0}' is no http, https or file address", address));
    if (const std::optional<CURLcode> end = m_download->Advance())
        EndDownload(*end);
}

void WebRequest::Transfer::Finish()
{
    while (result == Result::Pending) {
        if (m_download)
            m_download->WaitForNews();
        Advance();
    }
}

void WebRequest::Transfer::ReadFile()
{
    try {
        body = Files::ReadBytes(address.substr(kFileScheme.size()));
        status = 200;
        result = Result::Success;
    } catch (const FileError& failure) {
        Fail(Result::NetworkError, failure.what());
    }
}

void WebRequest::Transfer::EndDownload(CURLcode end)
{
    status = m_download->Status();
    if (end == CURLE_OK)
        body = m_download->TakeBody();
    m_download.reset();

    if (end != CURLE_OK)
        return Fail(Result::NetworkError, curl_easy_strerror(end));
    if (status >= 400)
        return Fail(Result::HttpError, Format("HTTP status {0}", status));
    result = Result::Success;
}

void WebRequest::Transfer::Fail(Result kind, std::string text)
{
    result = kind;
    error = std::move(text);
}

bool IsWebAddress(std::string_view address)
{
    const std::string start = ToLower(address.substr(0, 8));
    const auto isControl = [](unsigned char character) { return character < ' ' || character == 0x7F; };
    return (start.starts_with("http://") || start.starts_with("https://")) && std::ranges::none_of(address, isControl);
}

WebRequest::WebRequest(std::string address)
    : m_transfer(std::make_unique<Transfer>(std::move(address)))
{}

WebRequest::WebRequest(WebRequest&&) noexcept = default;
WebRequest& WebRequest::operator=(WebRequest&&) noexcept = default;
WebRequest::~WebRequest() = default;

const std::string& WebRequest::Address() const
{
    return m_transfer->address;
}

WebRequest::Result WebRequest::GetResult() const
{
    return m_transfer->result;
}

void WebRequest::Finish()
{
    m_transfer->Finish();
}

int WebRequest::Status() const
{
    return m_transfer->status;
}

const std::string& WebRequest::ErrorText() const
{
    return m_transfer->error;
}

const Bytes& WebRequest::Body() const
{
    return m_transfer->body;
}

std::string WebRequest::Text() const
{
    return std::string(WithoutByteOrderMark(AsText(Body())));
}

} // namespace engine
