#pragma once
#include <string>

#include "engine/Component.h"

// What the addresses of remote content begin with until the login has told where the content servers are.
class AddressablePath {
 public:
  static constexpr const char* ServerBuild = "ServerData";
  static constexpr const char* kPlaceholder = "http://127.0.0.1/";
  static const std::string& RemoteLoadPath();
  static void SetRemoteLoadPath(std::string path);
};

// Sends what is addressed to the placeholder to the content servers: catalogs to the one, all else to the other.
class AddressablesExt {
 public:
  static const std::string& VersionURL();
  static const std::string& AddressURL();
  static void SetCustomAddress(const std::string& _addressUrl, const std::string& _versionUrl);
  static void EditWebRequestURL(std::string& address);
};

// Brings the content catalog up to date once its object starts.
class AACacheInitTool : public Component {
 public:
  void Start() override;

 private:
  Routine Init();
};
