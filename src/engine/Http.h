#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Callback.h"

// What came of a request. A reply with a status of 400 and above is a reply as well: Ok() tells it apart.
struct HttpReply {
  int status = 0;                              // 0 when nothing answered
  std::string error;                           // why there is no complete reply, or empty
  std::string body;                            // empty when it went to a file
  std::map<std::string, std::string> headers;  // names in lower case

  bool Ok() const { return error.empty() && status >= 200 && status < 300; }
};

struct HttpOptions {
  std::vector<std::pair<std::string, std::string>> headers;
  std::string file;           // a name in the private folder: the reply goes there, whole or not at all
  float connectSeconds = 10;  // the longest wait for the connection
  float silenceSeconds = 10;  // the longest time without progress
  float totalSeconds = 0;     // the longest time in all; 0 is without limit
};

// A request under way. It goes on without its handle; a routine may hold one and look at it each frame.
class HttpRequest : public Counted {
 public:
  // Whether the reply is there, or nothing will come any more.
  bool Done() const { return done_; }
  const HttpReply& Reply() const { return reply_; }
  // Bytes of the body so far, and in all as far as the server told (else 0).
  int64_t Received() const { return received_; }
  int64_t Total() const { return total_; }
  // Ends the request without calling back.
  void Cancel();

 private:
  friend class HttpTransfer;
  bool done_ = false;
  int64_t received_ = 0, total_ = 0;
  HttpReply reply_;
  class HttpTransfer* transfer_ = nullptr;
};

// Requests to web servers over http and https, with certificates checked. Callbacks come from Poll, never from inside
// the call that starts a request.
namespace Http {
using Fields = std::vector<std::pair<std::string, std::string>>;

Rec<HttpRequest> Get(std::string address, Callback<const HttpReply&> done = {}, HttpOptions options = {});
// Sends the fields as a web form.
Rec<HttpRequest> Post(std::string address, const Fields& fields, Callback<const HttpReply&> done = {},
                      HttpOptions options = {});
// Moves all requests on and calls back for those that have ended. The frame loop does it.
void Poll();
}  // namespace Http
