#pragma once
#include <string>

#include "assets/TextureDict.h"
#include "net/List.h"

struct PlayerRole;

// What this platform keeps loaded and for how long, and a few things that it shows or not. Global->cacheStrategry.
class CacheStrategy : public Counted {
 public:
  static CacheStrategy& Get();  // of the running platform

  virtual void AfterBattleFinish();
  virtual List<PlayerRole> GetPlayerDefalutRoles();
  virtual void ReleaseMemForIntoDollhouse();
  virtual Rec<Texture> LoadTextturae2D(const std::string& path);
  virtual bool HasTurnInEffect() { return false; }  // screens appear with an effect
  virtual bool HasHighEffect() { return false; }    // the hub's stage shows its costly effects
  virtual bool HasNetMessageWait() { return true; }
  virtual Rec<Texture> LoadOutsideTexture(const std::string& path, const TextureDict::Action& callback);
  virtual std::string ConverIP(const std::string& ipAddr) { return ipAddr; }
};

class AndroidCacheStrategy : public CacheStrategy {};

class IOSCacheStrategy : public CacheStrategy {
 public:
  bool HasTurnInEffect() override { return true; }
  bool HasHighEffect() override { return true; }
  bool HasNetMessageWait() override { return false; }
  std::string ConverIP(const std::string& ipAddr) override;  // as an IPv6 address
};
