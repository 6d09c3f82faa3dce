/*
 * Runs web requests through libcurl's multi interface on one worker thread. A caller stores its
 * callback, queues a job and wakes the worker, which turns the job into a Transfer and drives it
 * to its end. The answer then travels back through the event loop, where the callback is called.
 * The map of callbacks has no lock, so requests must be started and cancelled on the event loop's
 * thread; the two lists shared with the worker are guarded by the mutex.
 */
#include "runtime/system/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <map>
#include <mutex>
#include <thread>

#include "runtime/base/EventLoop.h"
#include "runtime/base/Ref.h"
#include "runtime/system/HttpBytesReceived.h"

namespace {

constexpr size_t MaxBodyBytes = 256 << 20;

struct Job {
    HttpId id;
    std::string url;
    std::string body;
    bool post;
};

// A running request, on the worker's thread.
class Transfer {
public:
    Transfer(CURLM* all, const Job& job) : id(job.id), _all(all), _easy(curl_easy_init()) {
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_URL, job.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_CONNECTTIMEOUT, 15L);
        // Cancels very slow downloads, which would keep the player waiting for hours.
        set(CURLOPT_LOW_SPEED_LIMIT, 500L);  // bytes a second
        set(CURLOPT_LOW_SPEED_TIME, 30L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);  // when the program ends, doesn't wait for a silent DNS server
        set(CURLOPT_ERRORBUFFER, _error);
        set(CURLOPT_PREREQFUNCTION, &Transfer::begin);
        set(CURLOPT_PREREQDATA, this);
        set(CURLOPT_WRITEFUNCTION, &Transfer::receive);
        set(CURLOPT_WRITEDATA, this);
        // libcurl must copy the body, since the job is gone after the worker's current turn.
        if (job.post) set(CURLOPT_COPYPOSTFIELDS, job.body.c_str());
        curl_multi_add_handle(_all, _easy);
    }
    ~Transfer() {
        // A handle has to leave the multi handle before it is cleaned up.
        curl_multi_remove_handle(_all, _easy);
        curl_easy_cleanup(_easy);
    }
    // libcurl holds pointers to this object and to its error buffer, so it must stay where it is.
    // The worker therefore constructs it inside a map node.
    Transfer(const Transfer&) = delete;

    // Moves the body out, so it can be called only once. A 404 keeps its body and gets the error
    // "HTTP status 404"; a 204 counts as success.
    HttpAnswer answer(CURLcode result) {
        long status = 0;
        curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
        HttpAnswer answer{std::move(_body), static_cast<int>(status), ""};
        if (result != CURLE_OK) {
            answer.error = *_error ? _error : curl_easy_strerror(result);
        } else if (status / 100 != 2) {
            answer.error = "HTTP status " + std::to_string(status);
        }
        return answer;
    }

    const HttpId id;

private:
    template <class Value>
    void set(CURLoption option, Value value) {
        curl_easy_setopt(_easy, option, value);
    }

    // Called before each request of a redirect chain: after an https request only https may follow.
    static int begin(void* self, char*, char*, int, int) {
        auto& transfer = *static_cast<Transfer*>(self);
        char* scheme = nullptr;
        curl_easy_getinfo(transfer._easy, CURLINFO_SCHEME, &scheme);
        if (scheme && curl_strequal(scheme, "https")) transfer.set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        return CURL_PREREQFUNC_OK;
    }

    static size_t receive(const char* bytes, size_t, size_t size, void* self) {
        Bytes& body = static_cast<Transfer*>(self)->_body;
        // Returning a number other than the size received makes libcurl abort the transfer with a
        // write error.
        if (body.size() + size > MaxBodyBytes) return 0;
        httpBytesReceived += size;
        body.insert(body.end(), bytes, bytes + size);
        return size;
    }

    CURLM* _all;
    CURL* _easy;
    Bytes _body;
    char _error[CURL_ERROR_SIZE] = "";
};

class SystemHttp : public Http {
public:
    explicit SystemHttp(EventLoop& loop) : _loop(loop) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _all = curl_multi_init();
        _worker = std::thread([this] { work(); });
    }
    ~SystemHttp() override {
        // The flag is set before the wakeup, so the worker sees it when its poll returns. The join
        // comes before the cleanup because the transfers still running detach themselves from _all
        // as work() ends.
        _ending = true;
        curl_multi_wakeup(_all);
        _worker.join();
        curl_multi_cleanup(_all);
        curl_global_cleanup();
    }

    HttpId get(const std::string& url, Done done) override {
        return start({0, url, "", false}, std::move(done));
    }
    HttpId post(const std::string& url, const Fields& fields, Done done) override {
        std::string form;
        for (const auto& [name, value] : fields) {
            // The fields {"a", "x y"} and {"b", "1&2"} become "a=x%20y&b=1%262".
            if (!form.empty()) form += '&';
            form += escaped(name) + '=' + escaped(value);
        }
        return postBody(url, form, std::move(done));
    }
    HttpId postBody(const std::string& url, const std::string& body, Done done) override {
        return start({0, url, body, true}, std::move(done));
    }
    void cancel(HttpId request) override {
        // Erasing the callback is what prevents an answer, even one already posted to the loop.
        // The worker is told only to stop the transfer. A request that was already answered has no
        // entry, so nothing is left to do.
        if (_waiting->erase(request) == 0) return;
        const std::lock_guard lock(_mutex);
        _cancelled.push_back(request);
        curl_multi_wakeup(_all);
    }

private:
    static std::string escaped(const std::string& text) {
        char* escaped = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
        const std::string copy = escaped ? escaped : "";
        curl_free(escaped);
        return copy;
    }

    HttpId start(Job job, Done done) {
        job.id = ++_last;
        (*_waiting)[job.id] = std::move(done);
        const std::lock_guard lock(_mutex);
        _fresh.push_back(std::move(job));
        curl_multi_wakeup(_all);
        return _last;
    }

    void finish(HttpId id, HttpAnswer answer) {
        _loop.post([waiting = std::weak_ptr(_waiting), id, answer = std::move(answer)]() mutable {
            const auto present = waiting.lock();  // null once the SystemHttp is destroyed
            // The entry is taken out before the call, so the callback may start or cancel
            // requests. A cancelled request gives an empty node. Holding `present` keeps the map
            // alive even if the callback destroys the SystemHttp.
            const auto entry = present ? present->extract(id) : Waiting::node_type();
            if (entry) entry.mapped()(std::move(answer));
        });
    }

    void work() {
        std::map<HttpId, Transfer> running;
        while (!_ending) {
            std::vector<Job> fresh;
            std::vector<HttpId> cancelled;
            {
                const std::lock_guard lock(_mutex);
                fresh.swap(_fresh);
                cancelled.swap(_cancelled);
            }
            // New jobs come before cancellations: a request that was started and cancelled since
            // the last turn is created and then erased. In the other order it would keep running.
            for (const Job& job : fresh) running.try_emplace(job.id, _all, job);
            for (const HttpId id : cancelled) running.erase(id);

            int count;
            curl_multi_perform(_all, &count);
            while (const CURLMsg* message = curl_multi_info_read(_all, &count)) {
                Transfer* transfer;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                // Copied, because erase() destroys the transfer that holds it.
                const HttpId id = transfer->id;
                finish(id, transfer->answer(message->data.result));
                running.erase(id);
            }
            // Sleeps until there is network activity, a timeout or a wakeup. A wakeup sent while
            // the worker is busy makes the next poll return at once, so a job queued after the
            // swap above doesn't wait.
            curl_multi_poll(_all, nullptr, 0, 60'000, nullptr);
        }
    }

    EventLoop& _loop;
    HttpId _last = 0;
    using Waiting = std::map<HttpId, Done>;
    const Ref<Waiting> _waiting = make<Waiting>();

    CURLM* _all;
    std::atomic<bool> _ending = false;
    std::mutex _mutex;  // guards the two lists below
    std::vector<Job> _fresh;
    std::vector<HttpId> _cancelled;
    std::thread _worker;
};

}  // namespace

std::unique_ptr<Http> openHttp(EventLoop& loop) { return std::make_unique<SystemHttp>(loop); }
