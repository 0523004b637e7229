#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/PickPool.h"
#include "state/DateTime.h"

// A button that draws from a pool: with tickets if there are enough, else for the pool's currency, or free.
class TenLuckyDrawButton : public Component {
 public:
  FIELD(Label, title);
  FIELD(Label, price);
  FIELD(Sprite, costSprite);
  FIELD(UITexture, ticketIcon);
  VALUE(int, count, 1);

  int buyWay = 1, poolId = 0;  // what a tap does; the way by the constants of MagicShopNew
  void Init(const PickPool& pool, int draws);
  void InitFree(const PickPool& pool);
  HANDLER(ShowTicket);

 private:
  void Show(const PickPool& pool, bool withTickets);
};

// One of the two pools on the draw screen. Its buttons unfold over the time of the next free draw.
class DrawPool : public Component {
 public:
  FIELD(SceneObject, info);
  FIELD(SceneObject, buttons);
  FIELD(Label, time);
  FIELD(TenLuckyDrawButton, one);
  FIELD(TenLuckyDrawButton, ten);

  Rec<PickPool> pool;
  // The free draws of the day that are left, of how many; a pool without such a number gives one from time to time.
  struct Free {
    double wait = 0;  // seconds
    int left = 1, total = 0;
  };
  void Init(const Rec<PickPool>& pool, const Free& free);
  void Fold(bool folded);
  void ShowRedPoint(bool on);

 private:
  void OfferFree();
  Free free_;
};

std::string TsToString(TimeSpan ts);  // 05:09, 01:05:09
