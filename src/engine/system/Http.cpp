#include "engine/system/Http.h"

#include "engine/tree/Screen.h"

#include <curl/curl.h>

#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>

namespace {

// No answer that the game reads comes near `kLongestBody`; a longer one counts as broken off.
constexpr std::size_t kLongestBody = 256 << 10;
constexpr int kLongestRestMs = 10'000;

struct Transfer {
    std::string url;
    Http::Handler handler;
    Http::Answer answer;
};

// The requests that are under way, on a thread of their own: certificates and handshakes would cost frames.
class Network {
public:
    static Network& shared() {
        static auto& network = *new Network;
        // The worker ends before the clean-up of the libraries that it uses, and waits for no request.
        static Worker worker(network);
        return network;
    }

    void add(std::shared_ptr<Transfer> transfer) {
        const std::lock_guard guard(lock);
        arrived.push_back(std::move(transfer));
        curl_multi_wakeup(multi);
    }

private:
    struct Worker {
        explicit Worker(Network& network) : network(network), thread([&network] { network.work(); }) {}
        ~Worker() {
            network.isOver = true;
            curl_multi_wakeup(network.multi);
            thread.join();
        }
        Network& network;
        std::thread thread;
    };

    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, 4L);
    }

    void work() {
        while (!isOver) {
            for (auto& transfer : takeArrived())
                start(std::move(transfer));
            int running = 0, left = 0;
            curl_multi_perform(multi, &running);
            while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
                if (message->msg == CURLMSG_DONE)
                    finish(message->easy_handle, message->data.result);
            }
            curl_multi_poll(multi, nullptr, 0, kLongestRestMs, nullptr);
        }
    }

    std::vector<std::shared_ptr<Transfer>> takeArrived() {
        const std::lock_guard guard(lock);
        return std::exchange(arrived, {});
    }

    void start(std::shared_ptr<Transfer> transfer) {
        CURL* request = curl_easy_init();
        curl_easy_setopt(request, CURLOPT_URL, transfer->url.c_str());
        curl_easy_setopt(request, CURLOPT_PATH_AS_IS, 1L);
        curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(request, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(request, CURLOPT_REDIR_PROTOCOLS_STR, "https");
        curl_easy_setopt(request, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(request, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(request, CURLOPT_CONNECTTIMEOUT, 30L);
        // A server that has gone silent counts as no answer after a minute.
        curl_easy_setopt(request, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(request, CURLOPT_LOW_SPEED_TIME, 60L);
        curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(request, CURLOPT_WRITEDATA, &transfer->answer.body);
        transfers[request] = std::move(transfer);
        curl_multi_add_handle(multi, request);
    }

    static std::size_t receive(char* data, std::size_t, std::size_t count, void* target) {
        auto& body = *static_cast<std::string*>(target);
        if (body.size() + count > kLongestBody)
            return 0;
        body.append(data, count);
        return count;
    }

    void finish(CURL* request, CURLcode result) {
        auto transfer = std::move(transfers.extract(request).mapped());
        long status = 0;
        curl_easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi, request);
        curl_easy_cleanup(request);
        transfer->answer.answered = result == CURLE_OK;
        transfer->answer.status = static_cast<int>(status);
        MainThread::post([transfer = std::move(transfer)] {
            if (transfer->handler)
                transfer->handler(transfer->answer);
        });
    }

    CURLM* multi = nullptr;
    std::atomic<bool> isOver = false;
    std::mutex lock;
    std::vector<std::shared_ptr<Transfer>> arrived;                 // under the lock
    std::unordered_map<CURL*, std::shared_ptr<Transfer>> transfers; // for the worker only
};

std::mutex& transportLock() {
    static auto& lock = *new std::mutex;
    return lock;
}

Http::Transport& replacement() {
    static auto& transport = *new Http::Transport;
    return transport;
}

} // namespace

namespace Http {

void get(const std::string& url, Handler handler) {
    Transport transport;
    {
        std::lock_guard guard(transportLock());
        transport = replacement();
    }
    if (transport)
        return transport(url, std::move(handler));
    Network::shared().add(std::make_shared<Transfer>(Transfer{url, std::move(handler), {}}));
}

void setTransport(Transport transport) {
    std::lock_guard guard(transportLock());
    replacement() = std::move(transport);
}

} // namespace Http
