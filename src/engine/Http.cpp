#include "engine/Http.h"

#include "engine/Log.h"
#include "engine/Screen.h"

#include <curl/curl.h>

#include <memory>
#include <mutex>
#include <unordered_map>

namespace {

struct Transfer {
    std::string url;
    Http::Handler handler;
    Http::Answer answer;
};

// The requests that are under way; for the main thread only.
class Network {
public:
    static Network& shared() {
        static auto& network = *new Network;
        return network;
    }

    void start(std::unique_ptr<Transfer> transfer) {
        CURL* request = curl_easy_init();
        curl_easy_setopt(request, CURLOPT_URL, transfer->url.c_str());
        curl_easy_setopt(request, CURLOPT_PATH_AS_IS, 1L);
        curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(request, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(request, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(request, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(request, CURLOPT_CONNECTTIMEOUT, 30L);
        // A server that has gone silent counts as no answer after a minute.
        curl_easy_setopt(request, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(request, CURLOPT_LOW_SPEED_TIME, 60L);
        curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(request, CURLOPT_WRITEDATA, transfer.get());
        transfers[request] = std::move(transfer);
        curl_multi_add_handle(multi, request);
        if (transfers.size() == 1)
            poll();
    }

private:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, 4L);
    }

    static std::size_t receive(char* data, std::size_t, std::size_t count, void* transfer) {
        static_cast<Transfer*>(transfer)->answer.body.append(data, count);
        return count;
    }

    // Once a frame while there is something to wait for.
    void poll() {
        int running = 0, left = 0;
        curl_multi_perform(multi, &running);
        while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg == CURLMSG_DONE)
                finish(message->easy_handle, message->data.result);
        }
        if (!transfers.empty())
            MainThread::post([this] { poll(); });
    }

    void finish(CURL* request, CURLcode result) {
        auto transfer = std::move(transfers.extract(request).mapped());
        long status = 0;
        curl_easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi, request);
        curl_easy_cleanup(request);
        transfer->answer.answered = result == CURLE_OK;
        transfer->answer.status = static_cast<int>(status);
        if (transfer->handler)
            transfer->handler(transfer->answer);
    }

    CURLM* multi = nullptr;
    std::unordered_map<CURL*, std::unique_ptr<Transfer>> transfers;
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
    auto transfer = std::make_shared<std::unique_ptr<Transfer>>(new Transfer{url, std::move(handler), {}});
    MainThread::post([transfer] { Network::shared().start(std::move(*transfer)); });
}

void setTransport(Transport transport) {
    std::lock_guard guard(transportLock());
    replacement() = std::move(transport);
}

} // namespace Http
