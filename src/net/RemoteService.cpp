/*
 * Carries one request through to its response: reads the head, lets the answer function read the
 * arguments, then writes head, pushes and either the results or the failure.
 */
#include "net/RemoteService.h"

#include "engine/Report.h"
#include "entities/BizException.h"
#include "entities/PushContent.h"

static constexpr int kBadRequest = 99001;

std::string Respond(ReceiveMsg& request, PushOutbox& pushes,
                    const std::function<ResultWriter(std::string_view, ReceiveMsg&)>& answer) {
  // Errors in the head leave Respond as exceptions, as there is no id and name to answer under
  // yet.
  if (request.ReceiveInt() != kRequest) throw CodecError("not a request");
  int32_t id = request.ReceiveInt();
  std::string name = request.ReceiveString();

  Rec<BizException> failure;
  ResultWriter results;
  auto fail = [&](int32_t code, const std::string& info) {
    failure = New<BizException>();
    failure->code = code, failure->info = info;
  };
  try {
    const RemoteFunction* function = FindFunction(name);
    if (!function) throw CodecError("no such function: " + name);
    results = answer(name, request);
    if (!results) results = [function](Message& m) { SendDefaults(function->results, m); };
  } catch (const Refused& r) { fail(r.code, r.info); } catch (const std::exception& e) {
    Report(name + ": " + e.what());
    fail(kBadRequest, e.what());
  }

  // Written in the request's data version, so that both sides agree on the fields.
  Message response(request.version);
  response.Send(int32_t{kResponse});
  response.Send(id);
  response.Send(!failure);
  response.Send(name);
  // Taken only after the answer ran, so pushes made by it are included, even when it failed.
  response.Send(pushes.Take());
  if (failure) response.Send(failure);
  else results(response);
  return response.Format();
}
