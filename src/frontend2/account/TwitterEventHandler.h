#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/CanvasField.h"
#include "foundation/objects/SceneSingleton.h"

// Stands in for the network's client, of which there is none here until someone sets its answers.
struct TwitterClient {
  struct RequestToken {
    std::string token, secret, authorizeURL;
  };
  struct AccessToken {
    std::string token, secret, screenName;
  };
  std::string consumerKey, consumerSecret;
  std::function<std::optional<RequestToken>()> requestToken;
  std::function<std::optional<AccessToken>(const std::string& pin)> accessToken;
};

// Links a player to the network: it opens the page where the player signs in and reads a PIN, and turns the
// PIN into tokens. They are neither logged nor stored.
class TwitterEventHandler : public SceneSingleton<TwitterEventHandler> {
 public:
  using OnToken = engine::Action<const std::string&, const std::string&>;  // the access token, and its secret
  static const engine::ClassInfo& Class();

  // False without a client, which the player is told. Ask it before he is asked for anything.
  static bool CanConnect();
  void StartConnect() { GenerateRequestToken(); }
  void GenerateRequestToken();
  // A second call before the first is answered takes its place.
  void GenerateAccessToken(std::string pin, OnToken callback, engine::Action<> errorCallback);
  void TokenBtn() { GenerateAccessToken(ac_input->Value(), {}, {}); }

  void OnStarted() override;

  TwitterClient client;
  std::string consumer_key, consumer_secret;  // of this application
  engine::Ref<engine::CanvasField> ac_input;  // the PIN for `TokenBtn`

 private:
  engine::Routine _GenerateRequestToken();
  engine::Routine _GenerateAccessToken();

  std::string user_num;  // the PIN
  std::string o_accessToken, o_accessTokenSecret, o_screenName;
  std::string o_requestToken, o_requestTokenSecret, o_authorizeURL;
  OnToken _actokenCallback;
  engine::Action<> _errorCallback;
};
