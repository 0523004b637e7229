#pragma once
#include <string>
#include <unordered_map>

#include "engine/Rec.h"

// A named bag of values that a screen is opened with or hands back to the screen under it. A missing name reads as
// false, 0, empty text or none.
class BaseModel : public Counted {
 public:
  std::unordered_map<std::string, bool> boolDic;
  std::unordered_map<std::string, int> intDic;
  std::unordered_map<std::string, float> floatDic;
  std::unordered_map<std::string, std::string> stringDic;
  std::unordered_map<std::string, Rec<Counted>> objectDic;

  void SetBool(const std::string& name, bool v) { boolDic[name] = v; }
  void SetInt(const std::string& name, int v) { intDic[name] = v; }
  void SetFloat(const std::string& name, float v) { floatDic[name] = v; }
  void SetString(const std::string& name, std::string v) { stringDic[name] = std::move(v); }
  void SetObject(const std::string& name, Rec<Counted> v) { objectDic[name] = std::move(v); }
  bool GetBool(const std::string& name) const { return Get(boolDic, name); }
  int GetInt(const std::string& name) const { return Get(intDic, name); }
  float GetFloat(const std::string& name) const { return Get(floatDic, name); }
  std::string GetString(const std::string& name) const { return Get(stringDic, name); }
  Rec<Counted> GetObject(const std::string& name) const { return Get(objectDic, name); }

 private:
  template <class V>
  static V Get(const std::unordered_map<std::string, V>& dic, const std::string& name) {
    auto it = dic.find(name);
    return it == dic.end() ? V() : it->second;
  }
};
