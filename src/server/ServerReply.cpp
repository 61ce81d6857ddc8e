/*
 * Turns the body of a reply into a ServerReply. Open undoes Base64 and the encryption and hands
 * the JSON to Read, which reads the envelope first and the full record after it. Failures become
 * entries in problems, so callers look there instead of catching std::runtime_error.
 */
#include "server/ServerReply.h"

#include <algorithm>
#include <stdexcept>

#include "engine/formats/Json.h"
#include "server/RSA.h"

namespace {

// Takes out the values of "sessionId", also where the text is no proper JSON.
std::string WithoutSessionIds(std::string text) {
  constexpr std::string_view Name = "\"sessionId\"";
  for (size_t at = text.find(Name); at != std::string::npos; at = text.find(Name, at)) {
    at = std::min(text.find_first_not_of(" \t\r\n:", at + Name.size()), text.size());
    if (at == text.size() || text[at] != '"') continue;
    size_t end = ++at;
    while (end < text.size() && text[end] != '"') end += text[end] == '\\' ? 2 : 1;
    // An escape moves end by two, possibly past the text; erase cuts the count to what is left.
    // Then at stands on the closing quote, so the search goes on behind the value.
    text.erase(at, end - at);
  }
  return text;
}

}  // namespace

ServerReply ServerReply::Open(const std::string& body, const RSA::Key& key, ReplyHandler::Reader read) {
  try {
    std::optional<std::string> bytes = engine::Crypto::FromBase64(body);
    if (!bytes) throw std::runtime_error("no Base64 text");
    return Read(RSA::Decrypt(*bytes, key), read);
  } catch (const std::runtime_error& error) {
    ServerReply reply;
    reply.text = body;
    if (body.empty()) reply.problems.push_back("Respond Exception: Empty Respond");
    if (body.find("<!DOCTYPE html") != std::string::npos)
      reply.problems.push_back("Respond Exception: Server Error");
    reply.problems.push_back("RSA Exception: Unable to decrypt");
    reply.problems.push_back(std::string("Exception Details: ") + error.what());
    return reply;
  }
}

ServerReply ServerReply::Read(std::string json, ReplyHandler::Reader read) {
  ServerReply reply;
  std::string error;
  bool isRead = engine::ReadJson(json, &reply.envelope, &error);
  // Another respond value leaves record null without noting a problem, so a caller has to check
  // record before using it.
  if (isRead && (reply.envelope.respond == 0 || reply.envelope.respond == 1)) {
    reply.record = read(json, &error);
    isRead = reply.record != nullptr;
  }
  reply.text = WithoutSessionIds(std::move(json));
  if (!isRead) reply.problems = {"Json Parse Exception: " + reply.text, "Exception Details: " + error};
  return reply;
}
