/*
 * Takes a game's request from encrypted body to sealed reply. Answer decrypts, reads and checks
 * it, then ApplyOnce looks for its hash in the replies table: a known request gets its kept reply,
 * a new one runs its endpoint, after CheckSession if it needs a session, and Keep records it.
 * CheckSession and Keep share one time window, so a request is too old to pass by the time its row
 * is deleted for age. Refusals and failures become ordinary replies, signed and sealed like the
 * others.
 */
#include "network/Api.h"

#include "core/Call.h"
#include "core/Log.h"
#include "core/Sessions.h"
#include "network/FlatObject.h"
#include "network/Request.h"

namespace services {
namespace {

// A row whose reply is NULL still proves that the request was applied. The second index covers
// just the rows that have a reply, which Keep searches for each guest.
const AddFeature apiFeature({
    .name = "replies",
    .steps = {{2, R"(
      CREATE TABLE IF NOT EXISTS replies (request TEXT PRIMARY KEY, time INTEGER, reply BLOB);
      CREATE INDEX repliesByTime ON replies (time))"},
              {3, R"(
      ALTER TABLE replies ADD COLUMN guest TEXT DEFAULT '';
      CREATE INDEX repliesOfGuest ON replies (guest) WHERE reply IS NOT NULL)"}},
});

bool NeedsSession(const Endpoint& endpoint) {
  return endpoint.account == Account::First || endpoint.account == Account::Last;
}

// With now at 5000 and keepReplies at 300, CheckSession lets timestamps from 4700 to 5300 pass,
// both ends included.
int64_t OldestKeptTime(const Call& call) {
  return call.now - call.settings.Number("keepReplies");
}
// A game's clock may be ahead, but its requests mustn't be remembered for ever.
int64_t LastKnownTime(const Call& call) {
  return call.now + call.settings.Number("keepReplies");
}

void CheckSession(Call& call) {
  Sessions sessions(call.database);
  const std::string& sessionId = call.parameters.Text("sessionId");
  const bool isLogin = call.path == "user/login";
  if (isLogin) sessions.TakeUp(sessionId);
  call.uid = sessions.OwnerOf(sessionId);
  // An owner of 0 means none. The uid is compared as text, so "07" doesn't pass for 7.
  if (call.uid == 0 || std::to_string(call.uid) != call.parameters.Text("uid")) {
    throw Refusal(Respond::NoSession, "no such session");
  }
  // The row of a request from before the window may be gone, and its retry would then look like a
  // new request.
  const int64_t time = call.parameters.Number("serverTimestamp");
  if (!isLogin && (time < OldestKeptTime(call) || time > LastKnownTime(call)))
    throw Refusal(Respond::LoginAgain, "from a time in which it may have been applied before");
}

// Games ask for a reply that they have missed before they go on. So only the newest of each guest are kept,
// and of the others that there was such a request.
void Keep(Call& call, const std::string& request, int64_t time, std::string reply) {
  call.database.Run("DELETE FROM replies WHERE time < ?", {OldestKeptTime(call)});
  // Runs before the insert: with rowids up to 500 and keepRequests at 100, rows up to 400 go. In
  // an empty table max is NULL and nothing is deleted.
  call.database.Run("DELETE FROM replies WHERE rowid <= (SELECT max(rowid) FROM replies) - ?",
                    {call.settings.Number("keepRequests")});
  call.database.Run("INSERT INTO replies VALUES (?, ?, CAST(? AS BLOB), ?)",
                    {request, time, std::move(reply), call.guest});
  // With guest.replies at 3 the subquery finds the guest's fourth newest reply; that one and all
  // older ones become NULL. With three or fewer it yields NULL itself, and no row changes.
  call.database.Run(
      "UPDATE replies SET reply = NULL WHERE guest = ?1 AND reply IS NOT NULL AND rowid <= "
      "(SELECT rowid FROM replies WHERE guest = ?1 AND reply IS NOT NULL ORDER BY rowid DESC LIMIT 1 OFFSET "
      "?2)",
      {call.guest, call.settings.Number("guest.replies")});
}

// Every request holds a random part, so the same text again can only be a retry. It gets the reply that was
// kept, which only that text opens.
void ApplyOnce(Call& call, const Endpoint& endpoint, const std::string& text) {
  const std::string request = Hex(Sha256(call.path + '\n' + text));
  const std::string key = Sha256("reply\n" + text) + std::string(16, '\0');
  const auto kept = call.database.Run("SELECT reply FROM replies WHERE request = ?", {request});
  // A known request returns here, before the session check and the endpoint, so neither runs
  // again.
  if (!kept.empty()) {
    if (kept[0][0].empty()) throw Refusal(Respond::LoginAgain, "applied long ago");
    call.reply = Json::parse(Unpack(kept[0][0], key).value());
    return;
  }

  int64_t time = call.now;
  const int64_t changes = call.database.Changes();
  if (NeedsSession(endpoint)) {
    CheckSession(call);
    // With now at 5000 and keepReplies at 300, 4800 is recorded as 5000 while 5200 stays. This
    // also bounds the timestamp of a login, which CheckSession doesn't limit.
    time = std::clamp(call.parameters.Number("serverTimestamp"), call.now, LastKnownTime(call));
    TellFeatures(&Feature::onRequest, call);
  }
  // If this throws, Keep isn't reached: the request leaves no row, and a retry is tried afresh.
  endpoint.answer(call);
  call.reply["respond"] = Respond::Accepted;
  // An endpoint without a session that has written nothing can simply run again, so it needs no
  // row. Requests with a session get one even if they only read.
  const bool onlyAsks = !NeedsSession(endpoint) && call.database.Changes() == changes;
  if (!onlyAsks) Keep(call, request, time, Pack(call.reply.dump(), key));
}

// "CODE[,SUBCODE]"
Refusal OrderedRefusal(const Fault& fault) {
  // "0,170" gives respond 0 with subcode 170; for "2" the resize fills in subcode 0.
  std::vector<int64_t> codes = ToNumbers(fault.value);
  codes.resize(2);
  Refusal refusal(static_cast<Respond>(codes[0]), "on request");
  refusal.subcode = static_cast<int>(codes[1]);
  return refusal;
}

// For the game's tests of endpoints that aren't built. The log tells what was asked, without the account's
// part.
Json WrittenReply(const Call& call, const Endpoint& endpoint) {
  std::string asked = call.path;
  for (const std::string& parameter : Split(endpoint.parameters, ' ')) {
    const std::string name = parameter.substr(0, parameter.find_first_of("?:"));
    if (NeedsSession(endpoint) && call.parameters.Has(name) && name.find("assword") == std::string::npos &&
        name.find("Token") == std::string::npos)
      asked += " " + name + "=" + call.parameters.Text(name);
  }
  Log("written reply to " + asked);
  Json reply = Json::parse(call.settings.Text("writtenReply"));
  reply["respond"] = Respond::Accepted;
  return reply;
}

Json RefusalReply(const Refusal& refusal, const Settings& settings) {
  const Fields messages = settings.Group("message.");
  // Without a message for this code, errorMessage falls back to the refusal's own text and
  // displayMessage stays empty.
  const std::string code = Field(refusal.respond).text;
  const std::string shown = messages.Has(code) ? messages.Text(code) : "";
  return {{"respond", refusal.respond},
          {"errorDetail",
           {{"subcode", refusal.subcode},
            {"errorMessage", shown.empty() ? refusal.message : shown},
            {"wait", settings.Number("maintenanceWait")},
            {"displayMessage", shown}}}};
}

}  // namespace

std::string Api::Answer(const std::string& path, const WebRequest& request, const Fault& fault) {
  // Outside the try because the hash below needs these fields after a refusal too. They stay empty
  // if the body can't be opened or read.
  Fields given;
  Json reply;
  try {
    const auto text = _cipher.OpenRequest(request.body);
    if (!text) throw Refusal(Respond::Error, "the request can't be decrypted");
    auto object = FlatObject::Read(*text);
    if (!object) throw Refusal(Respond::Error, "the request is no flat object of texts");
    given = std::move(object->texts);
    const Endpoint* endpoint = FindEndpoint(path);
    if (!endpoint) throw Refusal(Respond::Error, "no endpoint \"" + path + "\"");
    const Fields parameters = CheckedParameters(*endpoint, given);
    CheckQuery(given, request.query);
    // After the checks, so a malformed request still gets its real refusal, and before the
    // endpoint, so nothing is applied.
    if (fault.kind == "respond") throw OrderedRefusal(fault);
    _world.Run([&](Call& call) {
      call.path = path;
      call.guest = request.guest;
      call.parameters = parameters;
      if (fault.kind == "written") {
        reply = WrittenReply(call, *endpoint);
        return;
      }
      ApplyOnce(call, *endpoint, *text);
      reply = std::move(call.reply);
    });
  } catch (const Refusal& refusal) {
    Log(path + " refused with " + Record({refusal.respond, refusal.subcode}, ',') + ": " + refusal.message,
        request.guest);
    reply = RefusalReply(refusal, _world.settings);
  } catch (const std::exception& error) {
    Log(path + " failed: " + error.what(), request.guest);
    reply = RefusalReply(Refusal(Respond::Error, "internal error"), _world.settings);
  }
  const auto parameter = [&](const char* name) { return given.Has(name) ? given.Text(name) : ""; };
  // Added after ApplyOnce has stored the reply, so a retry gets the kept content with the current
  // time.
  reply["serverTime"] = Field(_world.Now());
  reply["m_web_addr"] = _world.settings.Text("officialSite");
  reply["phash"] = Md5(parameter("serverTimestamp") + _checkText + parameter("pstring") +
                       (fault.kind == "hash" ? "wrong" : ""));
  return _cipher.SealReply(reply.dump(-1, ' ', false, Json::error_handler_t::replace));
}

}  // namespace services
