/*
 * Fills the table reader once with the entries of config.zip, unless tables are loaded already; an
 * unreadable entry becomes empty text.
 */
#include "server/game/Tables.h"

#include "config/DbUtil.h"
#include "engine/Content.h"
#include "engine/Zip.h"

void server::NeedTables() {
  if (DbUtil::xmlLoadFinish()) return;
  Zip zip(Content::Read("config.zip").value_or(""));
  DbUtil::Entries entries;
  for (int i = 0; i < zip.Count(); ++i) entries[zip.Name(i)] = zip.Read(i).value_or("");
  DbUtil::SetArchive(std::move(entries));
}
