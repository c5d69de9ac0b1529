/*
 * Sends HTTP requests with curl on one background thread and settles their promises on the main
 * thread. Send builds a Transfer, which checks the request and owns the data that curl points to,
 * and hands it to the Client. The client's thread takes new transfers from a list under a lock,
 * drives them in parallel and posts each finished one to the main thread, where Settle resolves or
 * rejects the promise. The functions for URL encoding serve form bodies and query strings.
 */
#include "engine/http/Http.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <iterator>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/async/MainThread.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/http/HttpState.h"

namespace Engine {

namespace {

const HttpField* FindHeader(const std::vector<HttpField>& headers, std::string_view name) {
    const auto found =
        std::find_if(headers.begin(), headers.end(), [name = std::string(name)](const HttpField& header) {
            return curl_strequal(header.name.c_str(), name.c_str());
        });
    return found == headers.end() ? nullptr : &*found;
}

// Throws for line breaks, with which a value could add further headers.
void RequireOneLine(const HttpField& header) {
    // The explicit length keeps the zero byte in the set. Lines reach curl as C strings, so a zero
    // byte would cut the header short.
    constexpr std::string_view Breaks("\r\n\0", 3);
    const bool goodName = !header.name.empty() && header.name.find_first_of(": \t") == std::string::npos;
    if (!goodName || (header.name + header.value).find_first_of(Breaks) != std::string::npos) {
        throw std::invalid_argument("invalid HTTP header: \"" + header.name + "\"");
    }
}

// Decodes '%' only with two hexadecimal digits after it, and '+' as a space. In "a%20b", the '%'
// at index 1 yields a space and i moves to 3, so that the loop goes on with 'b'. The '%' at the
// end of "50%" stays as it is.
std::string UrlDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view digits = text[i] == '%' ? text.substr(i + 1, 2) : "";
        const auto code = digits.size() == 2 ? ParseHexadecimal(digits) : std::nullopt;
        if (code) i += 2;
        decoded += code ? static_cast<char>(*code) : text[i] == '+' ? ' ' : text[i];
    }
    return decoded;
}

// curl's own function has a limited length.
void AppendUrlEncoded(std::string& encoded, std::string_view text) {
    constexpr std::string_view Unreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    for (const char character : text) {
        if (Unreserved.find(character) != Unreserved.npos) {
            encoded += character;
        } else {
            // Without the cast, bytes above 0x7F could be negative. The two UTF-8 bytes of "é"
            // become "%C3%A9", and a space becomes "%20".
            fmt::format_to(std::back_inserter(encoded), "%{:02X}", static_cast<unsigned char>(character));
        }
    }
}

// Limits the memory for compressed responses, which can be very large when they are decompressed.
constexpr std::size_t MaxBodySize = 64 << 20;

// curl calls this with each decompressed piece of the body. 64 << 20 is 67,108,864 bytes; a body
// of exactly this size still fits, and one more byte makes the transfer fail with a write error.
std::size_t AppendBody(char* data, std::size_t, std::size_t size, void* target) {
    auto& body = *static_cast<std::string*>(target);
    if (body.size() + size > MaxBodySize) return 0;  // cancels the transfer
    body.append(data, size);
    return size;
}

// Records whether the headers of the last response are complete.
std::size_t WatchHeaders(const char* data, std::size_t, std::size_t size, void* target) {
    const std::string_view line(data, size);
    auto& headersEnded = *static_cast<bool*>(target);
    // Each response, such as one that redirects, begins with a status line like "HTTP/1.1 302",
    // which resets the flag. The empty line after its headers sets it again.
    if (line.starts_with("HTTP/")) headersEnded = false;
    if (Trim(line).empty()) headersEnded = true;
    return size;
}

// A running request, and all data that curl reads and writes.
class Transfer {
public:
    explicit Transfer(HttpRequest request) {
        if (!handle_) throw std::bad_alloc();
        if (request.url.find('\0') != request.url.npos) throw std::invalid_argument("a URL can't hold a zero byte");
        const bool isSecure = curl_strnequal(request.url.c_str(), "https:", 6);
        Set(CURLOPT_URL, request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 10L);
        // A request that begins with https must not be redirected to plain http.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        // curl takes 0 as no time limit, so the least is 1 ms. The default of 45 seconds gives
        // 45,000.
        Set(CURLOPT_TIMEOUT_MS, std::max(1L, ToInt<long>(request.timeoutSeconds * 1000)));
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for cancelled name look-ups
        Set(CURLOPT_ACCEPT_ENCODING, "");
        // curl keeps this pointer and the data pointers below, so a Transfer must stay at one
        // address until its handle is cleaned up.
        Set(CURLOPT_ERRORBUFFER, error_);
        Set(CURLOPT_HEADERDATA, &headersEnded_);
        Set(CURLOPT_HEADERFUNCTION, WatchHeaders);
        Set(CURLOPT_WRITEDATA, &response_.body);
        Set(CURLOPT_WRITEFUNCTION, AppendBody);
        // Has to come before SetHeaders, since it may add a Content-Type to the request.
        SetBody(request);
        SetHeaders(request.headers);
    }

    CURL* Handle() const { return handle_.get(); }
    Promise<HttpResponse> GetPromise() const { return promise_; }

    // To be called on the main thread.
    void Settle(CURLcode result) {
        if (result != CURLE_OK) {
            const char* message = *error_ ? error_ : curl_easy_strerror(result);
            return promise_.Reject(HttpError(message, result == CURLE_OPERATION_TIMEDOUT));
        }
        // curl doesn't report an error if the connection ends within the headers.
        if (!headersEnded_) return promise_.Reject(HttpError("the connection closed within the headers", false));
        long status = 0;
        curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
        response_.status = static_cast<int>(status);
        ReadHeaders();
        std::move(promise_).Resolve(std::move(response_));
    }

private:
    void ReadHeaders() {
        constexpr int LastAnswer = -1;  // without those of redirects
        curl_header* header = nullptr;
        while ((header = curl_easy_nextheader(Handle(), CURLH_HEADER, LastAnswer, header))) {
            const std::string_view value = Trim(header->value);  // curl leaves a line break in empty values
            response_.headers.push_back({header->name, std::string(value)});
        }
    }

    template <class Value>
    void Set(CURLoption option, Value value) {
        // The function is variadic and converts nothing, so each value needs the exact type that
        // the option expects, hence 1L and curl_off_t.
        const CURLcode result = curl_easy_setopt(Handle(), option, value);
        if (result != CURLE_OK) throw std::invalid_argument(curl_easy_strerror(result));
    }

    void SetBody(HttpRequest& request) {
        const auto* form = std::get_if<HttpForm>(&request.body);
        body_ = form ? UrlEncoded(*form) : std::move(std::get<std::string>(request.body));
        if (request.method == HttpMethod::Get) {
            if (!body_.empty()) throw std::invalid_argument("a GET request has no body");
            return;
        }
        // If a reused connection breaks, curl would send the request again, though it may have arrived.
        Set(CURLOPT_FRESH_CONNECT, 1L);
        // curl doesn't copy this data, so body_ has to live as long as the handle. The size is set
        // separately because binary data can hold zero bytes.
        Set(CURLOPT_POSTFIELDS, body_.data());
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body_.size()));
        if (!FindHeader(request.headers, "Content-Type")) {
            request.headers.push_back(
                {"Content-Type", form ? "application/x-www-form-urlencoded" : request.contentType});
        }
    }

    void SetHeaders(const std::vector<HttpField>& headers) {
        Append("Expect:");  // doesn't wait for permission before sending a large body
        for (const HttpField& header : headers) {
            RequireOneLine(header);
            // curl sends no header for "Name:" without a value; "Name;" is its notation for an
            // empty one.
            Append(header.value.empty() ? header.name + ";" : header.name + ": " + header.value);
        }
        Set(CURLOPT_HTTPHEADER, headers_.get());
    }
    void Append(const std::string& line) {
        // On failure the old list stays intact and owned. On success the result includes the old
        // nodes, so headers_ has to release them first; reset alone would free them.
        curl_slist* longer = curl_slist_append(headers_.get(), line.c_str());
        if (!longer) throw std::bad_alloc();
        headers_.release();
        headers_.reset(longer);
    }

    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers_{nullptr, curl_slist_free_all};
    std::string body_;
    char error_[CURL_ERROR_SIZE] = "";
    bool headersEnded_ = false;
    HttpResponse response_;
    Promise<HttpResponse> promise_;
    // The last member, because it has to be destroyed before the others.
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle_{curl_easy_init(), curl_easy_cleanup};
};

}  // namespace

std::string UrlEncoded(const HttpForm& form) {
    std::string encoded;
    for (const HttpField& field : form) {
        if (!encoded.empty()) encoded += '&';
        AppendUrlEncoded(encoded, field.name);
        encoded += '=';
        AppendUrlEncoded(encoded, field.value);
    }
    return encoded;
}

HttpForm ReadUrlEncoded(std::string_view text) {
    HttpForm form;
    for (const std::string_view field : Split(text, '&')) {
        // Without '=', the whole field is the name and the value is empty. Fields with an empty
        // name, as in "a=1&&=2", are skipped, and repeated names are kept in order.
        const std::size_t end = std::min(field.find('='), field.size());
        if (end > 0)
            form.push_back(
                {UrlDecoded(field.substr(0, end)), UrlDecoded(field.substr(std::min(end + 1, field.size())))});
    }
    return form;
}

HttpForm ReadUrlQuery(std::string_view url) {
    // The fragment is cut off first, because a '?' after '#' doesn't begin a query.
    url = url.substr(0, url.find('#'));
    const std::size_t begin = url.find('?');
    return begin == url.npos ? HttpForm() : ReadUrlEncoded(url.substr(begin + 1));
}

// Runs all requests on one thread.
class Http::Client {
public:
    Client() : thread_([this] { Run(); }) {}
    ~Client() {
        stopping_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        // After the join, no other thread uses running_. Handles have to leave multi_ before
        // either is cleaned up. These transfers are dropped without a call to Settle.
        for (auto& [handle, transfer] : running_) curl_multi_remove_handle(multi_, handle);
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void Start(std::unique_ptr<Transfer> transfer) {
        {
            std::lock_guard guard(lock_);
            added_.push_back(std::move(transfer));
            ++unfinished_;
        }
        // The wake-up isn't lost if the thread isn't sleeping yet; its next poll then returns at
        // once.
        curl_multi_wakeup(multi_);
    }

    void Finish() {
        std::unique_lock lock(lock_);
        finished_.wait(lock, [this] { return unfinished_ == 0; });
    }

private:
    void Run() {
        while (!stopping_) {
            StartNew();
            int running = 0;
            curl_multi_perform(multi_, &running);
            PostFinished();
            constexpr int MaxSleep = 60'000;  // in milliseconds; curl wakes up earlier when something happens
            curl_multi_poll(multi_, nullptr, 0, MaxSleep, nullptr);
        }
    }

    void StartNew() {
        std::lock_guard guard(lock_);
        for (auto& transfer : added_) {
            CURL* handle = transfer->Handle();
            running_.emplace(handle, std::move(transfer));
            curl_multi_add_handle(multi_, handle);
        }
        added_.clear();
    }

    void PostFinished() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            const CURLcode result = message->data.result;
            auto done = running_.extract(message->easy_handle);
            curl_multi_remove_handle(multi_, done.key());  // frees the message, too
            // Posted before the count goes down, so that every settlement is already queued when
            // Finish returns. The transfer goes along because Settle still reads status and
            // headers from its handle.
            MainThread::Post([transfer = std::move(done.mapped()), result] { transfer->Settle(result); });
            std::lock_guard guard(lock_);
            if (--unfinished_ == 0) finished_.notify_all();
        }
    }

    CURLM* multi_ = curl_multi_init();
    std::map<CURL*, std::unique_ptr<Transfer>> running_;
    std::mutex lock_;  // guards the next members
    std::vector<std::unique_ptr<Transfer>> added_;
    int unfinished_ = 0;
    std::condition_variable finished_;
    std::atomic<bool> stopping_ = false;
    std::thread thread_;
};

std::optional<std::string> HttpResponse::Header(std::string_view name) const {
    const HttpField* header = FindHeader(headers, name);
    return header ? std::optional(header->value) : std::nullopt;
}

Promise<HttpResponse> Http::Send(HttpRequest request) {
    // In a coroutine, exceptions from this constructor end up in the promise and not at the
    // caller.
    auto transfer = std::make_unique<Transfer>(std::move(request));
    // Taken before Start, after which the transfer belongs to the client and may soon be gone.
    auto answer = transfer->GetPromise();
    auto& client = State::Instance().client;
    if (!client) client = std::make_shared<Client>();
    client->Start(std::move(transfer));
    co_return co_await std::move(answer);
}

void Http::Finish() {
    if (const auto& client = State::Instance().client) client->Finish();
}

}  // namespace Engine
