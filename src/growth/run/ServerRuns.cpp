/*
 * Holds the server's latest word on the player's runs in one global value, which each record that
 * is not empty replaces whole.
 */
#include "growth/run/ServerRuns.h"

#include "data/records/Record.h"
#include "engine/objects/Global.h"
#include "server/logic/LocalPlayer.h"

namespace Growth {

static engine::Global<ServerRuns> serverRuns;

ServerRuns& ServerRuns::Known() {
  return *serverRuns;
}

void ServerRuns::Take(std::string_view record) {
  if (record.empty()) return;
  // Starting afresh leaves nothing of the former record behind.
  ServerRuns runs{.areKnown = true};
  Record(record, 4)(runs.open, runs.last, runs.tickets, runs.items);
  *serverRuns = std::move(runs);
}

int32_t ServerRuns::TicketsForNext() {
  return LocalPlayer::Profile().currentTicket() + Known().tickets;
}

}  // namespace Growth
