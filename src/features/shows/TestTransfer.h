#pragma once
#include "engine/Component.h"

// Reads a small local save and tells what is in it.
class TestTransfer : public Component {
 public:
  void Start() override;
  static void Save();  // one with five words
};
