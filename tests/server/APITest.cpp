/*
 * Checks how a reply's codes pick the text of a message, which replies a handler passes on as
 * successes, and which addresses may have their failures reported. Replies are built by hand or
 * read from JSON text, and messages are flattened to strings for comparing.
 */
#include "data/Model.h"
#include "data/cards/CardReplies.h"
#include "server/API.h"

namespace {

using APITest = ModelTest;
using Server::Json::BaseJson;

// Puts both codes before the text, so a comparison shows that they were kept whichever of them
// chose the words.
std::string Text(const API::Message& message) {
  return std::to_string(message->code) + "," + std::to_string(message->subCode) + "," + message->message;
}

TEST_F(APITest, MessagesHaveTheirTexts) {
  Texts({{"ERROR_2", "error"},
         {"ERROR_3", "new day"},
         {"SUB_ERR_MSG_802", "closed"},
         {"ERROR_5", ""},
         {"SUB_ERR_MSG_-1001", "timeout @CODE"}});
  BaseJson reply;
  reply.errorDetail.subcode = 802;
  EXPECT_EQ(Text(API::GetErrorMessageFromJson(reply)), "0,802,closed");
  reply.respond = 2;
  EXPECT_EQ(Text(API::GetErrorMessageFromJson(reply)), "2,802,error");
  // ERROR_5 exists but is empty, so the words come from ERROR_2 rather than from the subcode's
  // "closed".
  reply.respond = 5;
  EXPECT_EQ(Text(API::GetErrorMessageFromJson(reply)), "5,802,error") << "an empty text counts as none";
  EXPECT_EQ(Text(API::GetErrorMessageInvalidData()), "3,0,new day");
  API::Message network = API::GetErrorMessageNetworkError();
  EXPECT_EQ(Text(network), "0,-1001,timeout -1001");
  EXPECT_EQ(network->debugMessage, "Timeout");
  EXPECT_TRUE(network->isClient);
}

TEST_F(APITest, OnlyAcceptedAndRefusedRepliesAreSuccesses) {
  std::vector<std::string> heard;
  // Replies of 0 and 1 reach the first action; 5 and -1 reach the second.
  ReplyHandler handler = API::ValidateOnSuccess<Server::Json::CardJson>(
      [&heard](const Server::Json::CardJson& reply) { heard.push_back(reply.data.tutor); },
      [&heard](const API::Message& message) { heard.push_back(std::to_string(message->code)); });
  std::string error;
  for (const char* respond : {"0", "1", "5", "-1"})
    handler.take(*handler.read(R"({"data":{"tutor":"t"},"respond":)" + std::string(respond) + "}", &error));
  EXPECT_THAT(heard, testing::ElementsAre("t", "t", "5", "-1"));
  // A number where a string belongs yields no reply and fills error.
  EXPECT_FALSE(handler.read(R"({"data":{"tutor":1}})", &error));
  EXPECT_NE(error, "");
}

TEST_F(APITest, ReportsOfFailuresAreNotReported) {
  EXPECT_FALSE(API::ShouldSendAPIError("https://a/api/data/watchdog?uid=1"));
  EXPECT_TRUE(API::ShouldSendAPIError("https://a/api/data/config"));
}

}  // namespace
