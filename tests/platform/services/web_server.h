/*
 * Serves HTTP on a port of the system's choosing from one background thread, so that tests can
 * talk to a real peer. The constructor opens the socket, learns the port and starts the thread,
 * which takes callers in turn, records each whole request and sends what the given function
 * returns. Only the list of requests is shared with other threads while serving, and a mutex
 * guards it. Connections stay open until the destructor, which is how a caller can be left
 * waiting.
 */
#pragma once

#include <arpa/inet.h>
#include <functional>
#include <mutex>
#include <netinet/in.h>
#include <poll.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

/// A small server of the web on this machine, which answers one request after the other.
class WebServer
{
public:
    /// Gets a request with its head and body, gives the whole answer; an empty one leaves the caller waiting.
    using Answer = std::function<std::string(const std::string& request)>;

    // The function runs on the server's thread, so whatever it refers to must outlive the server.
    explicit WebServer(Answer answer) : _answer(std::move(answer))
    {
        _listening = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_ANY);
        socklen_t size = sizeof(place);
        bind(_listening, reinterpret_cast<sockaddr*>(&place), size);
        listen(_listening, 16);
        // The port was left at 0, which lets the system pick a free one; this call reads back
        // which, in network byte order.
        getsockname(_listening, reinterpret_cast<sockaddr*>(&place), &size);
        _port = ntohs(place.sin_port);
        _thread = std::jthread([this](const std::stop_token& stop) { Serve(stop); });
    }
    ~WebServer()
    {
        // The thread has to be gone before the sockets are closed, since it uses them and adds to
        // _open without a lock.
        _thread.request_stop();
        _thread.join();
        for (const int open : _open)
            close(open);
        close(_listening);
    }

    std::string address(const std::string& path = "", const std::string& host = "127.0.0.1") const
    {
        return "http://" + host + ":" + std::to_string(_port) + "/" + path;
    }
    std::vector<std::string> requests() const
    {
        const std::scoped_lock lock(_mutex);
        return _requests;
    }

    static std::string Reply(int status, const std::string& body, const std::string& headers = "")
    {
        return "HTTP/1.1 " + std::to_string(status) + " Some\r\nConnection: close\r\n" + headers +
               "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

private:
    void Serve(const std::stop_token& stop)
    {
        while (!stop.stop_requested())
        {
            pollfd waiting{_listening, POLLIN, 0};
            // Waits at most 10 ms for a caller, so an idle server soon notices the request to
            // stop.
            if (poll(&waiting, 1, 10) > 0)
                Serve(accept(_listening, nullptr, nullptr));
        }
    }
    void Serve(int caller)
    {
        // Kept here rather than closed after the answer; the destructor closes it.
        _open.push_back(caller);
        std::string request;
        char bytes[4096];
        // One read may bring only part of a request. A caller that hangs up before it is whole is
        // dropped and not recorded.
        while (!IsWhole(request))
        {
            const ssize_t count = read(caller, bytes, sizeof(bytes));
            if (count <= 0)
                return;
            request.append(bytes, std::size_t(count));
        }
        {
            const std::scoped_lock lock(_mutex);
            _requests.push_back(request);
        }
        // The lock is already released, so the function may itself call requests().
        const std::string answer = _answer(request);
        if (answer.empty())
            return;
        // Without the flag, a caller that has hung up would raise SIGPIPE, which by default ends
        // the whole process.
        send(caller, answer.data(), answer.size(), MSG_NOSIGNAL);
        // Tells the caller that the answer is over, although the socket stays open.
        shutdown(caller, SHUT_WR);
    }
    static bool IsWhole(const std::string& request)
    {
        const std::size_t head = request.find("\r\n\r\n");
        if (head == std::string::npos)
            return false;
        const std::size_t length = request.find("Content-Length: ");
        // Without a length in the head, find gives npos or a place in the body, both beyond the
        // head, and the request counts as whole. Otherwise the body must have arrived too: a head
        // ending at 50 with a length of 9 needs 50 + 4 + 9 = 63 bytes. The 16 skips
        // "Content-Length: ".
        return length > head || request.size() >= head + 4 + std::stoul(request.substr(length + 16));
    }

    Answer _answer;
    int _listening = -1;
    int _port = 0;
    mutable std::mutex _mutex;
    std::vector<std::string> _requests;
    std::vector<int> _open;
    std::jthread _thread;
};
