#pragma once
#include <chrono>
#include <functional>
#include <future>

namespace background {
inline bool framesGoOn = false;  // a window's do; whoever steps the loop by hand, as tests do, finds everything done
}

// Work on another thread that would hold up a frame, such as decoding a picture. It touches nothing that the game uses.
//   Background<Picture> picture([path] { return Picture::Load(path); });
//   while (!picture.Done()) co_await NextFrame();
//   Show(picture.Take());
template <class T>
class Background {
 public:
  explicit Background(std::function<T()> work)
      : result_(std::async(background::framesGoOn ? std::launch::async : std::launch::deferred, std::move(work))) {}
  bool Done() const {
    const auto now = [this] { return result_.wait_for(std::chrono::seconds(0)); };
    if (now() == std::future_status::deferred) result_.wait();
    return now() == std::future_status::ready;
  }
  T Take() { return result_.get(); }  // once; waits if it is not done

 private:
  std::future<T> result_;
};
