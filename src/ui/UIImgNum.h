#pragma once
#include "engine/ui/ImageText.h"

// A number made of digit pictures, centred at its place: <imgNum field="round" font="r"/>.
class UIImgNum : public ImageText {
 public:
  int Num() const { return num_; }
  void SetNum(int num);

 private:
  int num_ = -1;
};
