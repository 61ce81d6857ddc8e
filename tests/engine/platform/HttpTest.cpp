/*
 * Sends requests to a real server on this machine and checks the replies, failures, order and
 * cancelling. Transfers go on in the background, while answers are handed over when a frame runs.
 * The tests therefore wait for the network first and then run a frame, and what happens between
 * the two steps can still stop an answer. The fixture offers one path for each kind of behaviour,
 * and its Ask turns the exchange into a plain call.
 */
#include <gmock/gmock.h>

#include <future>
#include <mutex>
#include <thread>

#include "engine/platform/Http.h"
#include "support/HttpServer.h"

using namespace engine;

namespace {

class HttpTest : public testing::Test {
 protected:
  HttpTest() {
    _server.Get("/text", [](const auto&, auto& reply) { reply.set_content("hello", "text/plain"); });
    _server.Get("/missing", [](const auto&, auto& reply) {
      reply.status = 404;
      reply.set_content("<html>", "text/html");
    });
    _server.Get("/moved", [](const auto&, auto& reply) { reply.set_redirect("/text"); });
    _server.Get("/elsewhere", [](const auto&, auto& reply) { reply.set_redirect("file:///etc/hostname"); });
    // Holds the request until the fixture ends, so it can end earlier for the client just by
    // timeout or cancelling.
    _server.Get("/slow", [this](const auto&, auto&) { _end.wait(); });
    _server.Get("/broken", [](const auto&, auto& reply) {
      // Ten bytes are announced and none delivered, which breaks the connection in the middle of a
      // reply.
      reply.set_content_provider(10, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
    });
    _server.Post("/echo", [](const httplib::Request& request, httplib::Response& reply,
                             const httplib::ContentReader& read) {
      // Sends back the content type and the body, so that one comparison covers both.
      std::string body = request.get_header_value("Content-Type") + "\n";
      HttpServer::TakeBody(read, &body);
      reply.set_content(body, "text/plain");
    });
    _server.Start();
  }
  // Frees the handlers that wait in /slow before the members are destroyed; otherwise the server
  // would have to shut down around blocked threads.
  ~HttpTest() override { _ended.set_value(); }

  Http::Request To(const std::string& path) {
    Http::Request request;
    // A path is taken from the test server; anything else goes out as it is, even if it isn't a
    // valid address.
    request.url = path.starts_with('/') ? _server.address + path : path;
    return request;
  }
  Http::Reply Ask(Http::Request request) {
    std::optional<Http::Reply> received;
    Http::Send(std::move(request), [&received](Http::Reply& reply) { received = std::move(reply); });
    // Returns for failures as well, since they too arrive as a reply. The callback refers to a
    // local variable, so the loop must not end before it was called.
    while (!received) {
      Http::Wait(10);
      Engine::RunFrame();
    }
    return *received;
  }

 private:
  std::promise<void> _ended;
  // Made from the promise above and used by the server below, so the order of these three members
  // matters.
  std::shared_future<void> _end = _ended.get_future();
  HttpServer _server;
};

TEST_F(HttpTest, AnyStatusIsAnAnswer) {
  Http::Reply reply = Ask(To("/text"));
  EXPECT_EQ(reply.result, Http::Reply::Finished);
  EXPECT_EQ(reply.status, 200);
  EXPECT_EQ(reply.body, "hello");
  EXPECT_EQ(Ask(To("/moved")).body, "hello");
  reply = Ask(To("/missing"));
  EXPECT_EQ(reply.result, Http::Reply::Finished);
  EXPECT_EQ(reply.status, 404);
  EXPECT_EQ(reply.body, "<html>");
}

TEST_F(HttpTest, PostsAFormOrTheGivenBytes) {
  Http::Request request = To("/echo");
  request.form = {{"a", "1 & 2"}, {"b", "泡"}};
  // The space becomes %20, the & becomes %26 so that it doesn't split the field, and the character
  // 泡 its three UTF-8 bytes.
  EXPECT_EQ(Ask(request).body, "application/x-www-form-urlencoded\na=1%20%26%202&b=%E6%B3%A1");
  request.body = std::string("\0\xff", 2);
  // The form is still set, but a given body goes first. The length 27 is 24 for the type, 1 for
  // the line break and 2 for the bytes; without it the string would end at the zero.
  EXPECT_EQ(Ask(request).body, std::string("application/octet-stream\n\0\xff", 27));
  // An empty body is still a given one and doesn't bring the form back.
  request.body = "";
  EXPECT_EQ(Ask(request).body, "application/octet-stream\n");
}

TEST_F(HttpTest, TellsHowItFailed) {
  Http::Request slow = To("/slow"), large = To("/text");
  slow.timeout = 0.05;
  // The text hello has five bytes, one more than allowed.
  large.limit = 4;
  EXPECT_EQ(Ask(slow).result, Http::Reply::TimedOut);
  EXPECT_EQ(Ask(large).result, Http::Reply::Aborted);
  for (const char* address :
       {"/broken", "/elsewhere", "file:///etc/hostname", "http://127.0.0.1:1/", "nonsense"}) {
    // The addresses cover a broken reply, a redirect out of HTTP, a file, a port where nobody
    // listens and a text that is no address. Each has to come with an explanation.
    Http::Reply reply = Ask(To(address));
    EXPECT_EQ(reply.result, Http::Reply::Failed) << address;
    EXPECT_NE(reply.error, "") << address;
  }
}

TEST_F(HttpTest, PreparesTheReplyOnAnotherThread) {
  Http::Request request = To("/text");
  request.prepare = [here = std::this_thread::get_id()](const std::string& body) -> std::any {
    // The second part tells whether this ran on the test's own thread, and is expected to be
    // false.
    return std::pair(body + "!", std::this_thread::get_id() == here);
  };
  using Prepared = std::pair<std::string, bool>;
  EXPECT_EQ(std::any_cast<Prepared>(Ask(request).prepared), Prepared("hello!", false));
  // The exception becomes the error of the reply, although the transfer itself went well.
  request.prepare = [](const std::string&) -> std::any { throw std::runtime_error("unreadable"); };
  Http::Reply reply = Ask(request);
  EXPECT_EQ(reply.result, Http::Reply::Failed);
  EXPECT_EQ(reply.error, "unreadable");
}

TEST_F(HttpTest, OrderedRequestsBeginWhenTheEarlierOnesHaveEnded) {
  std::vector<std::string> events, answers;
  std::mutex lock;
  HttpServer server;
  server.Get("/([a-z])", [&](const httplib::Request& request, httplib::Response& reply) {
    const std::string name = request.matches[1];
    auto note = [&](const char* what) {
      // Handlers may run on several server threads at once.
      const std::scoped_lock hold(lock);
      events.push_back(what + name);
    };
    note("+");
    // The pause gives b the time to begin too early, which would put +b before -a.
    std::this_thread::sleep_for(std::chrono::milliseconds(name == "a" ? 30 : 0));
    note("-");
    reply.set_content(name, "text/plain");
  });
  server.Start();
  std::vector<Http::Id> ids;
  for (const char* name : {"a", "b", "c", "d"}) {
    Http::Request request;
    request.url = server.address + "/" + name;
    request.inOrder = true;
    ids.push_back(Http::Send(request, [&answers](Http::Reply& reply) { answers.push_back(reply.body); }));
  }
  Http::Cancel(ids[2]);  // it doesn't hold up the next one
  // One wait covers the whole chain, including requests that start only when an earlier one ends.
  // The answers then come together in one frame.
  Http::Wait(10);
  Engine::RunFrame();
  EXPECT_THAT(answers, testing::ElementsAre("a", "b", "d"));
  EXPECT_THAT(events, testing::ElementsAre("+a", "-a", "+b", "-b", "+d", "-d"));
}

TEST_F(HttpTest, ACancelledRequestIsNeverAnswered) {
  bool answered = false;
  auto hear = [&answered](Http::Reply&) { answered = true; };
  Http::Cancel(Http::Send(To("/slow"), hear));
  Http::Id finished = Http::Send(To("/text"), hear);
  // This reply has arrived but waits for a frame, the last moment at which cancelling can still
  // hold it back.
  Http::Wait(10);
  Http::Cancel(finished);
  // Runs frames until another answer comes, which gives a cancelled one every chance to show up.
  Ask(To("/text"));
  EXPECT_FALSE(answered);
}

}  // namespace
