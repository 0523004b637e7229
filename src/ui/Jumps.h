#pragma once
#include <unordered_map>
#include <variant>

#include "ui/ScreenNamed.h"

// From a key word to a screen: a table for each caller, as the same word leads to different places.
//   static const Jumps jumps{{"role", ScreenNamed("RoleController")},
//                            {"house", [] { GotoDollHouse(); }}};
//   if (!jumps.Go(task->jump)) Toast("敬请期待");
class Jumps {
 public:
  using Way = std::variant<ScreenNamed, std::function<void()>>;
  struct Row {
    template <class W>
    Row(std::string word, W way) : word(std::move(word)), way(MakeWay(std::move(way))) {}
    std::string word;
    Way way;

   private:
    static Way MakeWay(ScreenNamed screen) { return screen; }
    static Way MakeWay(std::function<void()> f) { return f; }
  };
  Jumps(std::initializer_list<Row> rows) {
    for (const Row& row : rows) ways_.emplace(row.word, row.way);
  }

  bool Has(const std::string& word) const { return ways_.contains(word); }
  bool Go(const std::string& word) const {  // false: the table has no such word
    auto it = ways_.find(word);
    if (it == ways_.end()) return false;
    if (auto* screen = std::get_if<ScreenNamed>(&it->second)) screen->Open();
    else std::get<std::function<void()>>(it->second)();
    return true;
  }

 private:
  std::unordered_map<std::string, Way> ways_;
};
