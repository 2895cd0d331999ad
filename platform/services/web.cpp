/*
 * Sends POST requests through curl on one background thread, which the first accepted request
 * starts. `Post` puts the request into a shared exchange and hands it to the worker, whose loop
 * turns it into a transfer, drives all transfers together and ends the complete ones. The caller
 * polls its `WebCall`, which reads the same exchange: `ended` first, `answer` only after that. An
 * exchange that ended without an answer has failed.
 */
#include "platform/services/web.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <mutex>
#include <netinet/in.h>
#include <string_view>
#include <sys/socket.h>
#include <thread>

namespace platform
{
namespace detail
{

// Owned jointly by the caller's `WebCall` and the transfer, so either may go first. `answer` has
// no lock: setting the atomic `ended` publishes it.
struct WebExchange
{
    WebRequest request;
    /// Written before `ended` is set, and never after.
    std::optional<WebAnswer> answer;
    std::atomic<bool> ended = false;
};

} // namespace detail

using detail::WebExchange;

namespace
{

// Line breaks matter most: one inside a header would start another header.
bool HasControls(std::string_view text)
{
    return std::ranges::any_of(text, [](char letter) {
        const auto code = static_cast<unsigned char>(letter);
        return code < ' ' || code == 127;
    });
}

std::size_t AppendBody(const char* bytes, std::size_t /*one*/, std::size_t count, void* body)
{
    std::string& text = *static_cast<std::string*>(body);
    // Taking less than was given ends the transfer.
    if (text.size() + count > Web::LongestBody)
        return 0;
    text.append(bytes, count);
    return count;
}

/// Connects to this machine only.
curl_socket_t ConnectWithin(void* /*client*/, curlsocktype /*purpose*/, curl_sockaddr* to)
{
    bool isOwn = false;
    if (to->family == AF_INET)
        isOwn = ntohl(reinterpret_cast<const sockaddr_in&>(to->addr).sin_addr.s_addr) >> 24 == 127;
    else if (to->family == AF_INET6)
        isOwn = IN6_IS_ADDR_LOOPBACK(&reinterpret_cast<const sockaddr_in6&>(to->addr).sin6_addr);
    return isOwn ? socket(to->family, to->socktype | SOCK_CLOEXEC, to->protocol) : CURL_SOCKET_BAD;
}

/// One request on its way.
class Transfer
{
public:
    explicit Transfer(std::shared_ptr<WebExchange> exchange)
        : _exchange(std::move(exchange)), _handle(curl_easy_init(), &curl_easy_cleanup), _headers(nullptr, &FreeList)
    {
        const WebRequest& request = _exchange->request;
        AddHeader("Content-Type", request.contentType);
        for (const auto& [name, value] : request.headers)
            AddHeader(name, value);
        Set(CURLOPT_URL, request.address.c_str());
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        // curl keeps only the pointer, so the body must stay in place until the handle is gone.
        // The size set before lets it hold zero bytes.
        Set(CURLOPT_POSTFIELDS, request.body.data());
        Set(CURLOPT_HTTPHEADER, _headers.get());
        Set(CURLOPT_WRITEFUNCTION, &AppendBody);
        Set(CURLOPT_WRITEDATA, &_body);
        Set(CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, long(request.redirectLimit));
        Set(CURLOPT_NOSIGNAL, 1L);
        // Who ends the game does not wait until a name has been looked up.
        Set(CURLOPT_QUICK_EXIT, 1L);
        const bool isSecret = request.address.starts_with("https://");
        // Redirects stay within the scheme: a request that began on https cannot go on over http.
        Set(CURLOPT_PROTOCOLS_STR, isSecret ? "https" : "http");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecret ? "https" : "http");
        if (!isSecret)
        {
            Set(CURLOPT_PROXY, "");
            Set(CURLOPT_OPENSOCKETFUNCTION, &ConnectWithin);
        }
    }

    CURL* handle() const { return _handle.get(); }

    void End(CURLcode result)
    {
        long status = 0;
        curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status);
        // Any status counts as an answer, 404 too; only a failed transfer leaves none. `ended`
        // must be set last, since the caller may read `answer` from then on.
        if (result == CURLE_OK)
            _exchange->answer = WebAnswer{int(status), std::move(_body)};
        _exchange->ended = true;
    }

private:
    static void FreeList(curl_slist* list) { curl_slist_free_all(list); }
    template <class Value>
    void Set(CURLoption option, Value value)
    {
        curl_easy_setopt(handle(), option, value);
    }
    void AddHeader(const std::string& name, const std::string& value)
    {
        _headers.reset(curl_slist_append(_headers.release(), (name + ": " + value).c_str()));
    }

    // Declared first and so destroyed last: the handle points into its request.
    std::shared_ptr<WebExchange> _exchange;
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> _handle;
    std::unique_ptr<curl_slist, decltype(&FreeList)> _headers;
    std::string _body;
};

} // namespace

namespace detail
{

// Runs all transfers on its own thread. While that runs, other threads touch only `_sent`, under
// the mutex, and `curl_multi_wakeup`, which curl allows from outside; `_transfers` belongs to the
// thread.
class WebWorker
{
public:
    WebWorker() : _all(curl_multi_init()), _thread([this](const std::stop_token& stop) { Run(stop); }) {}
    ~WebWorker()
    {
        _thread.request_stop();
        // Without the wake-up the join could last as long as `LongestWait`, a minute. The multi
        // handle is cleaned up only after the thread that uses it has ended.
        curl_multi_wakeup(_all);
        _thread.join();
        curl_multi_cleanup(_all);
    }

    void Send(std::shared_ptr<WebExchange> exchange)
    {
        {
            const std::scoped_lock lock(_mutex);
            _sent.push_back(std::move(exchange));
        }
        curl_multi_wakeup(_all);
    }

private:
    /// Only wake-ups and transfers end a wait.
    static constexpr int LongestWait = 60'000;

    void Run(const std::stop_token& stop)
    {
        // A partner who hangs up must not end the program.
        sigset_t signals;
        // A write to a closed connection raises SIGPIPE in the writing thread; while it is
        // blocked, the write just returns an error.
        sigfillset(&signals);
        pthread_sigmask(SIG_BLOCK, &signals, nullptr);
        while (!stop.stop_requested())
        {
            BeginSent();
            int running = 0;
            curl_multi_perform(_all, &running);
            EndComplete();
            // A wake-up sent before this wait begins is kept and ends it at once, so nothing sent
            // in between is missed.
            curl_multi_poll(_all, nullptr, 0, LongestWait, nullptr);
        }
        // What was sent last ends too.
        BeginSent();
        // These end without an answer, so no caller polls forever.
        for (const auto& transfer : _transfers)
        {
            curl_multi_remove_handle(_all, transfer->handle());
            transfer->End(CURLE_ABORTED_BY_CALLBACK);
        }
        _transfers.clear();
    }

    void BeginSent()
    {
        const std::scoped_lock lock(_mutex);
        for (auto& exchange : _sent)
        {
            const auto& transfer = _transfers.emplace_back(std::make_unique<Transfer>(std::move(exchange)));
            curl_multi_add_handle(_all, transfer->handle());
        }
        _sent.clear();
    }

    void EndComplete()
    {
        int left = 0;
        while (const CURLMsg* const message = curl_multi_info_read(_all, &left))
        {
            // Copied first, since removing the handle makes the message invalid.
            const CURLcode result = message->data.result;
            const auto transfer = std::ranges::find(_transfers, message->easy_handle, &Transfer::handle);
            curl_multi_remove_handle(_all, (*transfer)->handle());
            (*transfer)->End(result);
            _transfers.erase(transfer);
        }
    }

    CURLM* const _all;
    std::mutex _mutex;
    std::vector<std::shared_ptr<WebExchange>> _sent;
    std::vector<std::unique_ptr<Transfer>> _transfers;
    // Declared last, so everything that `Run` uses exists before the thread starts.
    std::jthread _thread;
};

} // namespace detail

bool WebCall::ended() const { return _exchange->ended; }

std::optional<WebAnswer> WebCall::answer() const { return _exchange->answer; }

Web::Web() = default;
Web::~Web() = default;

WebCall Web::Post(WebRequest request)
{
    const bool isForged =
        HasControls(request.contentType) || std::ranges::any_of(request.headers, [](const auto& header) {
            return HasControls(header.first) || HasControls(header.second);
        });
    auto exchange = std::make_shared<WebExchange>();
    exchange->request = std::move(request);
    // Such a call has ended before it is returned, without an answer, and nothing is sent.
    if (isForged)
    {
        exchange->ended = true;
        return WebCall(std::move(exchange));
    }
    if (!_worker)
    {
        // Runs once for the process, and before the worker calls `curl_multi_init`.
        [[maybe_unused]] static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        _worker = std::make_unique<detail::WebWorker>();
    }
    _worker->Send(exchange);
    return WebCall(std::move(exchange));
}

} // namespace platform
