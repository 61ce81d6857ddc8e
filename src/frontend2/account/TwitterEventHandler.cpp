/*
 * Runs the PIN login with Twitter in two steps, through functions held by client.
 * GenerateRequestToken gets a request token and opens its authorisation page; GenerateAccessToken
 * trades the PIN shown there for an access token, which is stored and passed to the callback.
 */
#include "frontend2/account/TwitterEventHandler.h"

#include "foundation/text/Locale.h"
#include "foundation/text/Utils.h"
#include "frontend2/KOVA_Manager.h"

DESCRIBE(TwitterEventHandler, engine::Component, {"consumerKey", &TwitterEventHandler::consumer_key},
         {"consumerSecret", &TwitterEventHandler::consumer_secret}, {"pin", &TwitterEventHandler::ac_input},
         {"TokenBtn", &TwitterEventHandler::TokenBtn})

void TwitterEventHandler::OnStarted() {
  client.consumerKey = consumer_key;
  client.consumerSecret = consumer_secret;
}

bool TwitterEventHandler::CanConnect() {
  // Tests whether the client has a function for getting tokens, not whether a token is already
  // there.
  if (Instance()->client.accessToken) return true;
  KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("TWITTER_OPTION_TITLE"),
                                       Common::Locale::Get("TWITTER_NOT_HERE"));
  return false;
}

void TwitterEventHandler::GenerateRequestToken() {
  StartRoutine(_GenerateRequestToken());
}

engine::Routine TwitterEventHandler::_GenerateRequestToken() {
  co_await engine::NextFrame();
  // A client without this function counts as a failed request: the routine ends and no page opens.
  auto request = client.requestToken ? client.requestToken() : std::nullopt;
  if (!request) co_return;
  o_requestToken = request->token;
  o_requestTokenSecret = request->secret;
  o_authorizeURL = request->authorizeURL;
  Common::Utils::OpenUrlOrDeepLink(o_authorizeURL);
}

void TwitterEventHandler::GenerateAccessToken(std::string pin, OnToken callback,
                                              engine::Action<> errorCallback) {
  // A stored callback means that a routine is already waiting, so another call only replaces the
  // PIN and the callbacks, and one request goes out.
  bool isRunning = _actokenCallback || _errorCallback;
  user_num = std::move(pin);
  _actokenCallback = std::move(callback);
  _errorCallback = std::move(errorCallback);
  if (!isRunning) StartRoutine(_GenerateAccessToken());
}

engine::Routine TwitterEventHandler::_GenerateAccessToken() {
  co_await engine::NextFrame();
  auto access = client.accessToken ? client.accessToken(user_num) : std::nullopt;
  // Taken out before they run, so that a callback can call GenerateAccessToken again and start a
  // new routine.
  OnToken callback = std::exchange(_actokenCallback, {});
  engine::Action<> errorCallback = std::exchange(_errorCallback, {});
  if (!access) {
    errorCallback();
    co_return;
  }
  o_accessToken = access->token;
  o_accessTokenSecret = access->secret;
  o_screenName = access->screenName;
  callback(o_accessToken, o_accessTokenSecret);
}
