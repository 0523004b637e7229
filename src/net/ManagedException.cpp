/*
 * Looks up the text for an error code in dict_, which the constructor fills and AddMoreException
 * extends or overrides.
 */
#include "net/ManagedException.h"

#include "engine/PerRun.h"
#include "entities/BizException.h"

ManagedException& ManagedException::getInstance() {
  static PerRun<ManagedException> instance;
  return *instance;
}

ManagedException::ManagedException() {
  // Runs first, and insert leaves existing keys alone, so a text already added for a code wins
  // over the built-in one below.
  GeneratedException::Add(dict_);
  dict_.insert({{1, "背包错误"},
                {2, "登录错误"},
                {3, "神马错误"},
                {998, "智商不足无法操作"},
                {100, "未知错误3"},
                {101, "未定义返回类型"},
                {102, "解析错误"}});
}

std::string ManagedException::get(int id) const {
  auto found = dict_.find(id);
  return found == dict_.end() ? "未定义异常" : found->second;
}

void ManagedException::AddMoreException(int key, std::string value) { dict_[key] = std::move(value); }

Rec<BizException> ExceptionInfo::CreateLocalBizException(const std::string& errMsg) {
  Rec<BizException> e = New<BizException>();
  e->code = LocalBizException, e->info = errMsg;
  return e;
}
