#pragma once
#include <SDL_misc.h>

#include "boot/platform/Party.h"
#include "net/Log.h"

// The system's web browser. Addresses also come from servers, so only web pages are opened.
struct Browser : Party<Browser> {
  static void Open(const std::string& address) {
    if (address.starts_with("http://") || address.starts_with("https://")) Current().Show(address);
    else Log::e("no web address: " + address);
  }
  virtual void Show(const std::string& address) { SDL_OpenURL(address.c_str()); }
};
