/*
 * Runs a Node script as a child process and exchanges lines with it over one socket pair, which
 * serves as both its standard input and output. The constructor starts the script, Write and
 * ReadLine carry the talk, and the destructor kills and reaps it.
 */
#pragma once

#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

// A script of this folder, run by Node. The test talks with it in lines.
class Peer {
 public:
  Peer(const std::string& script, std::vector<std::string> words) {
    const std::string modules = std::filesystem::absolute("build/peers/node_modules");
    if (!std::filesystem::exists(modules))
      throw std::runtime_error("the peers are missing: ./check installs them");
    words.insert(words.begin(), {"env", "NODE_PATH=" + modules, "node", "tests/peers/" + script});
    // One pointer more than words: the last stays null and ends the list.
    std::vector<char*> arguments(words.size() + 1);
    for (size_t i = 0; i < words.size(); ++i) arguments[i] = words[i].data();

    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no socket");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    for (int stream : {STDIN_FILENO, STDOUT_FILENO})
      posix_spawn_file_actions_adddup2(&actions, ends[1], stream);
    const int result = posix_spawnp(&_process, "env", &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // The child has its own copies. With this one open, ReadLine would wait forever after the
    // script's end.
    close(ends[1]);
    if (result != 0) throw std::runtime_error("Node can't be run");
    _lines = fdopen(ends[0], "r");
  }
  ~Peer() {
    // Before waitpid, which would otherwise wait for a script that may still run.
    Signal(SIGKILL);
    waitpid(_process, nullptr, 0);
    fclose(_lines);
  }
  Peer(const Peer&) = delete;

  void Write(const std::string& line) {
    // Without the flag, a script that has gone would end the test by SIGPIPE.
    send(fileno(_lines), (line + "\n").data(), line.size() + 1, MSG_NOSIGNAL);
  }
  // Waits for it. Empty once the script has ended.
  std::string ReadLine() {
    std::string line;
    for (int sign; (sign = fgetc(_lines)) != EOF && sign != '\n';) line += static_cast<char>(sign);
    return line;
  }
  void Signal(int signal) const { kill(_process, signal); }

 private:
  pid_t _process = 0;
  FILE* _lines = nullptr;
};
