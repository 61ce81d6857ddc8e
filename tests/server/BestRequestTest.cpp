/*
 * Checks the life of a BestRequest: how its address and body are built, when it counts as busy,
 * and what retrying, cancelling and failing do to its callbacks. A local HTTP server echoes what
 * it gets, the callbacks append to one list, and the drive advances the game until something is in
 * it. The last test covers the queue that carries actions from other threads to the main thread.
 */
#include <gmock/gmock.h>

#include <thread>

#include "TemporaryFolder.h"
#include "server/BestRequest.h"
#include "server/MRequestController.h"
#include "support/Drive.h"
#include "support/HttpServer.h"

using CV::BestRequest;
using States = BestRequest::RequestStates;

namespace {

class BestRequestTest : public testing::Test {
 protected:
  BestRequestTest() {
    server.Get("/echo", [](const httplib::Request& request, httplib::Response& reply) {
      reply.set_content(request.target, "text/plain");
    });
    server.Post("/echo",
                [](const httplib::Request&, httplib::Response& reply, const httplib::ContentReader& read) {
                  std::string body;
                  HttpServer::TakeBody(read, &body);
                  reply.set_content(body, "text/plain");
                });
    server.Get("/page", [](const httplib::Request&, httplib::Response& reply) {
      reply.status = 500;
      reply.set_content("<!DOCTYPE html>", "text/html");
    });
    server.Start();
  }

  BestRequest::Ptr Make(const std::string& path) {
    BestRequest::Ptr request = BestRequest::Create();
    // A path goes to the local server; anything else is taken as a whole address, which lets a
    // test aim at a port where nobody listens.
    request->url = path.starts_with('/') ? address + path : path;
    request->onSuccess = [this](const std::string& body) { heard.push_back(body); };
    // Recorded as the number of the state, so "4" in the tests is a failed connection and not a
    // body.
    request->onFailed = [this](States state) { heard.push_back(std::to_string(static_cast<int>(state))); };
    return request;
  }
  std::string Answer(const BestRequest::Ptr& request) {
    heard.clear();
    request->Send();
    drive.WaitFor([&] { return !heard.empty(); });
    return heard.empty() ? "nothing" : heard[0];
  }
  static bool IsBusy() { return MRequestController::GetInstance()->IsBusy(); }

  HttpServer server;
  TemporaryFolder folder;
  // Declared after server, so it is destroyed before the server that its requests go to.
  Drive drive{{.draws = false}};
  const std::string& address = server.address;
  std::vector<std::string> heard;
};

TEST_F(BestRequestTest, BuildsItsAddress) {
  BestRequest::Ptr request = Make("/echo");
  EXPECT_EQ(request->requestUrl(), address + "/echo");
  request->AddGetParam("a", "1 2");
  request->AddGetParam("b", "");
  request->AddPostParam("b", "other");
  request->AddPostParam("c", "3");
  EXPECT_EQ(request->requestUrl(), address + "/echo?a=1%202&b=");
  // b is both a query and a post parameter; the query's empty one is kept and "other" is left out,
  // while c is added.
  EXPECT_EQ(request->debugUrl(), address + "/echo?a=1%202&b=&c=3");
  EXPECT_EQ(request->debugParams(), "b = other\r\nc = 3\r\n");
  EXPECT_EQ(request->GetParam("b"), "");
  EXPECT_EQ(request->GetPostParam("b"), "other");
  EXPECT_EQ(request->GetParam("d"), std::nullopt);
}

TEST_F(BestRequestTest, AnyReplyIsASuccess) {
  ExpectError("Failed to connect");
  BestRequest::Ptr request = Make("/echo");
  request->AddGetParam("a", "1");
  EXPECT_EQ(Answer(request), "/echo?a=1");
  // A post parameter turns the same request into a POST, and raw data then replaces the form: the
  // echoes are "b=2" and "raw".
  request->AddPostParam("b", "2");
  EXPECT_EQ(Answer(request), "b=2");
  request->AddPostRawData("raw");
  EXPECT_EQ(Answer(request), "raw");
  EXPECT_EQ(Answer(Make("/page")), "<!DOCTYPE html>");
  EXPECT_EQ(Answer(Make("http://127.0.0.1:1/")), "4");
}

TEST_F(BestRequestTest, IsBusyFromItsStartToItsEnd) {
  BestRequest::Ptr request = Make("/echo");
  EXPECT_FALSE(IsBusy());
  request->SetWaitingTime(2)->Send();
  EXPECT_TRUE(IsBusy());
  // Stops 0.1 short of the waiting time, when the request is still in its Start state and yet
  // counts as busy.
  drive.Run(1.9);
  EXPECT_EQ(request->state(), States::Start);
  EXPECT_TRUE(drive.WaitFor([&] { return !heard.empty(); }, 1));
  EXPECT_FALSE(IsBusy());

  Make("/echo")->SetIsBackground(true)->Send();
  EXPECT_FALSE(IsBusy());
}

TEST_F(BestRequestTest, AnErrorInAnActionLeavesNothingBusy) {
  ExpectError("a broken screen");
  BestRequest::Ptr request = Make("/echo");
  request->onSuccess = [this](const std::string&) {
    // Recorded before the throw, or Answer would wait in vain.
    heard.push_back("");
    throw std::runtime_error("a broken screen");
  };
  Answer(request);
  EXPECT_FALSE(IsBusy());
}

TEST_F(BestRequestTest, RetriesTheSameAndOnlyOnceAtATime) {
  ExpectError("Failed to connect");
  BestRequest::Ptr request = Make("http://127.0.0.1:1/");
  std::vector<int32_t> retries;
  request->onRetry = [&](BestRequest& retried) {
    retries.push_back(retried.retryCount());
    retried.url = address + "/echo";
  };
  EXPECT_EQ(Answer(request), "4");
  request->Retry();
  // Comes while the first retry is under way and is dropped, so onRetry runs once, with a count of
  // 1.
  request->Retry();
  drive.WaitFor([&] { return heard.size() > 1; });
  drive.Run(0.2);
  EXPECT_THAT(heard, testing::ElementsAre("4", "/echo"));
  EXPECT_THAT(retries, testing::ElementsAre(1));
}

TEST_F(BestRequestTest, ACancelledRequestIsNotHeardOfAgain) {
  BestRequest::Ptr waiting = Make("/echo"), sent = Make("/echo");
  waiting->SetWaitingTime(1)->Send();
  sent->Send();
  waiting->Cancel();
  sent->Cancel();
  EXPECT_FALSE(IsBusy());
  drive.Run(2);
  EXPECT_TRUE(heard.empty());
}

TEST_F(BestRequestTest, OtherThreadsReachTheMainThread) {
  ExpectError("a broken action");
  auto controller = MRequestController::GetInstance();
  std::vector<int> run;
  auto queue = [&, to = controller.Get()](std::function<void()> action) {
    // Joined at once, so the actions are queued in the order of the calls.
    std::thread([&] { to->QueueOnMainThread(std::move(action)); }).join();
  };
  queue([&] { controller->QueueOnMainThread([&] { run.push_back(3); }); });
  queue([&] { run.push_back(1); });
  queue([] { throw std::runtime_error("a broken action"); });
  queue([&] { run.push_back(2); });
  EXPECT_TRUE(run.empty());
  drive.Frame();
  // The first frame queues 3 at the end, runs 1 and stops at the action that throws; 2 and 3 are
  // left for the next frame.
  EXPECT_THAT(run, testing::ElementsAre(1));
  drive.Frame();
  EXPECT_THAT(run, testing::ElementsAre(1, 2, 3));
}

}  // namespace
