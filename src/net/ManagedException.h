#pragma once
#include <map>
#include <string>

#include "engine/Rec.h"

struct BizException;

// The texts that players read for error codes: the built-in ones, until the configuration brings its own.
class ManagedException {
 public:
  static ManagedException& getInstance();
  ManagedException();

  std::string get(int id) const;  // never fails: an unknown code has a text too
  void AddMoreException(int key, std::string value);

 private:
  std::map<int, std::string> dict_;
};

// The server's codes: generated from errors.codes.
struct GeneratedException {
  static void Add(std::map<int, std::string>& dict);
};

// Codes of failures that arise in the client itself.
struct ExceptionInfo {
  static constexpr int UnkownLocalException = 100;
  static constexpr int UndefinedResponseType = 101;
  static constexpr int ResponseResolveError = 102;
  static constexpr int LocalBizException = 103;  // its info is the whole text for the player

  static Rec<BizException> CreateLocalBizException(const std::string& errMsg);
};
