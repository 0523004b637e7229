/*
 * Turns the announcements in a login reply into a list, in the order of the table in Of, and on
 * the way cuts or unwraps what each body says between the charge marks.
 */
#include "boot/account/NoticeInfo.h"

#include "boot/account/AccountService.h"
#include "engine/Texts.h"
#include "state/Global.h"

std::string NoticeInfo::CheckHideChargeInfo(std::string content) {
  constexpr std::string_view kBegin = "<CHARGE>", kEnd = "</CHARGE>";
  if (Global->ShowCharge()) return Texts::Replace(Texts::Replace(content, kBegin, ""), kEnd, "");
  // The search goes on from where a passage was cut, since the rest of the text has moved up to
  // that place.
  for (size_t from = 0; (from = content.find(kBegin, from)) != content.npos;) {
    const size_t end = content.find(kEnd, from + kBegin.size());
    // An opening mark without a closing one stays in the text.
    if (end == content.npos) break;
    content.erase(from, end + kEnd.size() - from);
  }
  return content;
}

List<NoticeInfo> NoticeInfo::Of(const Json& reply) {
  constexpr struct {
    const char* key;
    Type type;
    const char* title;
  } kinds[] = {{"loginNotice", TYPE_NOTICE, "公告"},
               {"updateNotice", TYPE_UPDATE_INFO, "更新"},
               {"openServerNotice", TYPE_NEW_SERVER, "开服"},
               {"unionServerNotice", TYPE_MERGE_SERVER, "合服"}};
  List<NoticeInfo> notices;
  for (auto& kind : kinds) {
    // A kind whose text is empty gives no entry, so the list may be empty.
    if (AccountService::Text(reply, kind.key).empty()) continue;
    auto notice = New<NoticeInfo>();
    notice->type = kind.type, notice->title = kind.title;
    notice->content = CheckHideChargeInfo(AccountService::Text(reply.at(kind.key), "body"));
    notices.push_back(notice);
  }
  return notices;
}
