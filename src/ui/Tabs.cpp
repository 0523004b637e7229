/*
 * Ties buttons to panels: Add gives each button a callback with its index, and Choose switches
 * panels, looks and dots before it runs the loader.
 */
#include "ui/Tabs.h"

#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

void Tabs::Add(Entry entry) {
  const int index = static_cast<int>(entries_.size());
  entry.sprite = entry.button->NormalSprite();
  // A button that starts out as "tab_on" is kept as "tab".
  if (entry.sprite.ends_with("_on")) entry.sprite.resize(entry.sprite.size() - 3);
  entry.button->onClick.Set(On(entry.button.get(), [this, index] {
    if (index != chosen_) Choose(index);
  }));
  entries_.push_back(std::move(entry));
}

void Tabs::Choose(int index) {
  chosen_ = index;
  // Hiding all before showing one keeps a shared panel visible.
  for (Entry& e : entries_) e.panel.Show(false);
  for (Entry& e : entries_) {
    if (auto toggle = e.button->Get<Toggle>()) {  // it knows how it looks
      toggle->SetQuietly(&e == &entries_[index]);
      continue;
    }
    const std::string chosen = e.sprite + "_on";
    if (Sprite::Exists(chosen)) e.button->SetSprite(&e == &entries_[index] ? chosen : e.sprite);
  }
  Entry& e = entries_.at(index);
  e.panel.Show(true);
  e.dot.Show(false);
  if (e.once && std::exchange(e.loaded, true)) return;
  e.load();
}
