#pragma once

#include <httplib.h>

#include <string>
#include <thread>

#include "engine/scene/Engine.h"

// A web server of a test's own. Set its answers up, then `Start` it.
class HttpServer : public httplib::Server {
 public:
  void Start() {
    address = "http://127.0.0.1:" + std::to_string(bind_to_any_port("127.0.0.1"));
    _thread = std::thread([this] { listen_after_bind(); });
    while (!is_running()) std::this_thread::yield();
  }
  ~HttpServer() override {
    engine::Engine::Stop();  // closes the connections, which the server waits for
    stop();
    _thread.join();
  }

  static bool TakeBody(const httplib::ContentReader& read, std::string* body) {
    return read([body](const char* bytes, size_t size) {
      body->append(bytes, size);
      return true;
    });
  }

  std::string address;

 private:
  std::thread _thread;
};
