/*
 * Runs web requests through libcurl's multi interface without blocking the frame loop. Get and
 * Post create an HttpRequest for the caller and an HttpTransfer, kept in the transfers list, that
 * owns the curl handle and fills the request's reply from curl's callbacks. Poll, run in the
 * network phase, drops cancelled transfers, lets curl move the others on, and takes each ended one
 * out of the list before finishing it. The two objects point at each other: the transfer keeps the
 * request alive, while the request's pointer back is cleared when the transfer goes.
 */
#include "engine/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <memory>

#include "engine/Files.h"
#include "engine/Loop.h"
#include "engine/PerRun.h"
#include "engine/Report.h"
#include "engine/Texts.h"

namespace {
constexpr long kRedirects = 10;
constexpr size_t kLargestUnpacked = 64 << 20;  // of a body that comes packed: a small one may unpack to any size
constexpr double kLongestFrame = 0.1;          // seconds

CURLM* Multi() {
  static CURLM* multi = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
  }();
  return multi;
}

PerRun<std::vector<std::unique_ptr<HttpTransfer>>> transfers;
const bool polled = (Loop::AddToPhase(Loop::Network, Http::Poll), true);
}  // namespace

// The library's side of a request.
class HttpTransfer {
 public:
  HttpTransfer(Rec<HttpRequest> request, std::string address, const std::string* form, Callback<const HttpReply&> done,
               HttpOptions options)
      : request_(std::move(request)), done_(std::move(done)), options_(std::move(options)) {
    // A plain pointer is enough: the list holds transfers by unique_ptr, so their addresses stay
    // the same when it grows, and the destructor clears this one.
    request_->transfer_ = this;
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, address.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, kRedirects);
    Set(CURLOPT_ACCEPT_ENCODING, "");
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_BUFFERSIZE, 256L << 10);
    Set(CURLOPT_ERRORBUFFER, error_);
    if (const char* trusted = std::getenv("SSL_CERT_FILE")) Set(CURLOPT_CAINFO, trusted);  // as all of OpenSSL does
    Set(CURLOPT_CONNECTTIMEOUT_MS, Milliseconds(options_.connectSeconds));
    Set(CURLOPT_TIMEOUT_MS, Milliseconds(options_.totalSeconds));
    // The size must come first, because curl copies that many bytes at the second call. After that
    // the caller's form may go.
    if (form) Set(CURLOPT_POSTFIELDSIZE, static_cast<long>(form->size())), Set(CURLOPT_COPYPOSTFIELDS, form->c_str());
    for (const auto& [name, value] : options_.headers)
      headers_ = curl_slist_append(headers_, (name + ": " + value).c_str());
    Set(CURLOPT_HTTPHEADER, headers_);
    Set(CURLOPT_WRITEDATA, this);
    Set(
        CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t size, HttpTransfer* self) {
          HttpReply& reply = self->request_->reply_;
          // Returning fewer bytes than were offered makes curl stop with CURLE_WRITE_ERROR, which
          // Complete turns into its own message. The limit is 64 MiB and leaves bodies without a
          // content-encoding header alone.
          if (reply.body.size() + size > kLargestUnpacked && reply.headers.contains("content-encoding"))
            return size_t{0};
          reply.body.append(bytes, size);
          return size;
        });
    Set(CURLOPT_HEADERDATA, this);
    Set(
        CURLOPT_HEADERFUNCTION, +[](char* bytes, size_t, size_t size, HttpTransfer* self) {
          self->ReadHeader({bytes, size});
          return size;
        });
    // curl calls the progress function only with this switched off.
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFODATA, this);
    Set(
        CURLOPT_XFERINFOFUNCTION, +[](HttpTransfer* self, curl_off_t total, curl_off_t received, curl_off_t,
                                      curl_off_t sent) { return self->Progress(total, received, sent) ? 0 : 1; });
    curl_multi_add_handle(Multi(), easy_);
  }
  ~HttpTransfer() {
    // The handle leaves the multi handle before it is cleaned up, and the header list goes last,
    // since curl uses it without copying.
    curl_multi_remove_handle(Multi(), easy_);
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
    request_->transfer_ = nullptr;
  }
  HttpTransfer(const HttpTransfer&) = delete;

  // Only marks the transfer; Poll destroys it later. That way a callback running inside Poll can
  // cancel another request without changing the list. The request counts as done at once.
  void Cancel() {
    cancelled_ = true;
    request_->done_ = true;
  }
  bool Cancelled() const { return cancelled_; }

  // Completes the reply and hands it over; the transfer itself is gone by the time the callback runs.
  static void Finish(std::unique_ptr<HttpTransfer> transfer, CURLcode result) {
    // These two are taken out because the transfer dies before the callback runs. The request
    // reference keeps the reply alive meanwhile, and a Cancel from within the callback finds no
    // transfer and does nothing.
    Rec<HttpRequest> request = transfer->request_;
    Callback<const HttpReply&> done = std::move(transfer->done_);
    transfer->Complete(result);
    transfer.reset();
    if (done.state) done.state(request->reply_);
    done(request->reply_);
  }

 private:
  static long Milliseconds(float seconds) { return static_cast<long>(seconds * 1000); }

  template <class T>
  void Set(CURLoption option, T value) {
    curl_easy_setopt(easy_, option, value);
  }

  void ReadHeader(std::string_view line) {
    auto& headers = request_->reply_.headers;
    // Each response in a chain of redirections begins with its own status line, so headers and
    // body of the earlier one are dropped and the last one remains.
    if (line.starts_with("HTTP/")) headers.clear(), request_->reply_.body.clear();  // also after a redirection
    // Splits at the first colon, so a value may contain more of them. A line without one, such as
    // the blank line at the end, is skipped; a repeated name keeps its last value.
    size_t colon = line.find(':');
    if (colon == line.npos) return;
    std::string name(line.substr(0, colon));
    for (char& c : name) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    headers[name] = Texts::Trim(line.substr(colon + 1));
  }

  // False when nothing has moved for too long: the library's own limit counts whole seconds of low speed only.
  bool Progress(int64_t total, int64_t received, int64_t sent) {
    request_->total_ = total;
    request_->received_ = received;
    auto now = Clock::now();
    // A frame that took long says nothing about the server: what came meanwhile is still to be read.
    quiet_ += std::min(std::chrono::duration<double>(now - lastLook_).count(), kLongestFrame);
    lastLook_ = now;
    // Any byte in either direction starts the silence anew. As one look adds at most 0.1 seconds,
    // a limit of 10 takes at least about 100 looks without progress, however long a single frame
    // was.
    if (received + sent != moved_) moved_ = received + sent, quiet_ = 0;
    if (options_.silenceSeconds <= 0 || quiet_ < options_.silenceSeconds) return true;
    silent_ = true;
    return false;
  }

  void Complete(CURLcode result) {
    HttpReply& reply = request_->reply_;
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
    // Asked first, since curl itself would only say that a callback had aborted the transfer.
    if (silent_) reply.error = "no progress";
    else if (result == CURLE_WRITE_ERROR) Report(reply.error = "a reply unpacks to too much");
    else if (result != CURLE_OK) reply.error = *error_ ? error_ : curl_easy_strerror(result);
    long reason = 0;  // such as no network, or nobody listening there
    curl_easy_getinfo(easy_, CURLINFO_OS_ERRNO, &reason);
    if (result == CURLE_COULDNT_CONNECT && reason) reply.error += std::string(": ") + std::strerror(int(reason));
    // Only a successful reply goes to the file; the body of an error status stays in the reply for
    // the caller to read. A failed write sets the error, so Ok() turns false.
    if (!options_.file.empty() && reply.Ok()) {
      if (!Files::Private().Write(options_.file, reply.body)) reply.error = "cannot write " + options_.file;
      reply.body.clear();
    }
    request_->done_ = true;
  }

  using Clock = std::chrono::steady_clock;
  CURL* easy_ = curl_easy_init();
  curl_slist* headers_ = nullptr;
  char error_[CURL_ERROR_SIZE] = "";
  Rec<HttpRequest> request_;
  Callback<const HttpReply&> done_;
  HttpOptions options_;
  Clock::time_point lastLook_ = Clock::now();
  double quiet_ = 0;  // seconds without progress
  int64_t moved_ = 0;
  bool cancelled_ = false, silent_ = false;
};

void HttpRequest::Cancel() {
  if (transfer_) transfer_->Cancel();
}

namespace {
Rec<HttpRequest> Start(std::string address, const std::string* form, Callback<const HttpReply&> done,
                       HttpOptions options) {
  auto request = New<HttpRequest>();
  transfers->push_back(
      std::make_unique<HttpTransfer>(request, std::move(address), form, std::move(done), std::move(options)));
  return request;
}

// The transfer must be in the list. It is moved out before its slot is erased, so it survives
// until the caller lets go of it.
std::unique_ptr<HttpTransfer> Take(HttpTransfer* transfer) {
  auto& all = *transfers;
  auto found = std::find_if(all.begin(), all.end(), [&](auto& each) { return each.get() == transfer; });
  auto taken = std::move(*found);
  all.erase(found);
  return taken;
}
}  // namespace

Rec<HttpRequest> Http::Get(std::string address, Callback<const HttpReply&> done, HttpOptions options) {
  return Start(std::move(address), nullptr, std::move(done), std::move(options));
}

Rec<HttpRequest> Http::Post(std::string address, const Fields& fields, Callback<const HttpReply&> done,
                            HttpOptions options) {
  // Fields a=1 and b=2 become "a=1&b=2". Without fields it is still a POST, with an empty body.
  std::string form;
  for (const auto& [name, value] : fields)
    form += (form.empty() ? "" : "&") + Texts::ToUrl(name) + "=" + Texts::ToUrl(value);
  return Start(std::move(address), &form, std::move(done), std::move(options));
}

void Http::Poll() {
  if (transfers->empty()) return;
  // Comes before curl runs, so a request cancelled since the last call receives nothing more.
  std::erase_if(*transfers, [](auto& transfer) { return transfer->Cancelled(); });
  int count = 0;
  curl_multi_perform(Multi(), &count);
  while (CURLMsg* message = curl_multi_info_read(Multi(), &count)) {
    if (message->msg != CURLMSG_DONE) continue;
    HttpTransfer* transfer = nullptr;
    // Copied now, because the message is no longer valid once the handle has been removed.
    CURLcode result = message->data.result;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    auto ended = Take(transfer);
    // An earlier callback in this same loop may have cancelled this one; it is then destroyed
    // without calling back.
    if (!ended->Cancelled()) HttpTransfer::Finish(std::move(ended), result);
  }
}
