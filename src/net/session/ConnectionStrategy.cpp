/*
 * Lets a successful first connection pass; a failed one silences the listener before its dialog
 * and returns false.
 */
#include "net/session/ConnectionStrategy.h"

#include "net/session/ServerObjectView.h"
#include "ui/MessageController.h"
#include "ui/UILoading.h"

bool AndroidConnectionStrategy::OnFirstConnection(bool connected) {
  if (connected) return true;
  ServerObjectView::StopListening();
  Dialog().Show("连接服务器失败，请检查网络", [] { UILoading::Begin(); });
  return false;
}
