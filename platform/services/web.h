#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace platform
{

struct WebRequest
{
    /// "https://…". In the clear only this machine is asked, also after a redirect.
    std::string address;
    std::string contentType;
    std::string body;
    /// Names and values. "Authorization" is not passed on when a redirect leads to another host.
    std::vector<std::pair<std::string, std::string>> headers;
    /// Real seconds for everything.
    float timeout = 5;
    int redirectLimit = 30;
};

struct WebAnswer
{
    /// As in 200 or 404.
    int status = 0;
    std::string body;
};

namespace detail
{
struct WebExchange;
class WebWorker;
} // namespace detail

/// A request that was sent.
class WebCall
{
public:
    bool ended() const;
    /// Nothing when nobody answered properly: no connection, no valid certificate, too slow, too long, too many
    /// redirects.
    std::optional<WebAnswer> answer() const;

private:
    friend class Web;
    explicit WebCall(std::shared_ptr<detail::WebExchange> exchange) : _exchange(std::move(exchange)) {}
    std::shared_ptr<detail::WebExchange> _exchange;
};

/// Asks services of the web, on a thread of its own:
///
///     const std::optional<WebAnswer> answer = co_await _web.Post(request);
class Web
{
public:
    /// A longer answer counts as none.
    static constexpr std::size_t LongestBody = 64 * 1024;

    Web();
    /// What is under way ends without an answer.
    ~Web();

    WebCall Post(WebRequest request);

private:
    /// Begins with the first request.
    std::unique_ptr<detail::WebWorker> _worker;
};

} // namespace platform
