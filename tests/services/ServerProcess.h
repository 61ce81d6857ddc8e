#pragma once

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>
#include <vector>

// A local game server of a test's own, on a free port. It ends with this object, or with the test.
class ServerProcess {
 public:
  // Without `data`, the server begins anew in a folder that is removed afterwards. `options` go to the server
  // as they are: {"--set", "dailyUpdateExpire=5"}. All have the same keys, unless {"--identity", ""} asks
  // for new ones. There are only twelve sample players, so that it starts sooner, and no event adds to what
  // a login gives.
  explicit ServerProcess(std::filesystem::path data = {}, const std::vector<std::string>& options = {})
      : _data(std::move(data)) {
    const std::filesystem::path program =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "orlunde-server";
    if (_data.empty()) {
      std::string name = std::filesystem::temp_directory_path() / "orlunde-server-XXXXXX";
      if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
      _data = name;
      _ownsData = true;
    }
    std::error_code ignored;  // the server tells what is wrong with its folder
    std::filesystem::create_directories(_data, ignored);
    std::vector<std::string> words = {program,
                                      "--data",
                                      _data,
                                      "--content",
                                      "content",
                                      "--bundles",
                                      program.parent_path() / "content/bundles",
                                      "--identity",
                                      program.parent_path() / "test-identity",
                                      "--set",
                                      "samplePlayers=12",
                                      "--set",
                                      "user.tutorialFinished=1",
                                      "--set",
                                      "loginBonus.event=0",
                                      "--set",
                                      "relay.clock=0"};
    words.insert(words.end(), options.begin(), options.end());
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int input[2];
    int output[2];
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
    if (std::filesystem::is_directory(_data)) {
      posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, (_data / "server.log").c_str(),
                                       O_WRONLY | O_CREAT | O_APPEND, 0600);
    }
    const int result = posix_spawn(&_process, program.c_str(), &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(input[0]);
    close(output[1]);
    _input = input[1];
    _output = fdopen(output[0], "r");
    if (result != 0) throw std::runtime_error("the server can't be run");
    if (const std::string said = _ReadLine(); said != "ready") {
      const int status = Stop();
      throw std::runtime_error(said + " (exit code " + std::to_string(WEXITSTATUS(status)) + ")\n" + Log());
    }
  }

  ~ServerProcess() {
    Stop();
    if (_ownsData) std::filesystem::remove_all(_data);
  }
  ServerProcess(const ServerProcess&) = delete;
  ServerProcess& operator=(const ServerProcess&) = delete;

  // Changes a setting while the server runs. "fault" takes "KIND [PATH [TIMES]]"; without a path it is every
  // reply, without a number it goes on until the setting is empty:
  //   wait:MILLISECONDS  drop (the connection)  cut:SIZE  damage:PLACE (one byte)  page (an HTML error page)
  //   hash (a wrong one)  respond:CODE[,SUBCODE]  written (the JSON of "writtenReply"; nothing is applied)
  //   moody:ONE_IN,SEED (one reply in so many, by that seed, is dropped, delayed or refused, or is none)
  // Set("fault", "drop user/login 1") drops the reply to the next login, which is applied all the same.
  // Set("give " + uid, "20,1,1003 2,50,") gives a player rewards; "mail " sends a mail for each.
  // After Set("journal", "1"), Ask("journal " + uid, "") tells the requests that have changed a player since
  // it was last asked, and what each has made of him; "now" in place of "" adds how he stands. The relay's
  // clock stands until Set("relay clock", "5000") moves it. Set("relay fault " + uid, "stall") spoils a
  // player's links: see services/multiplayer/relay/README.md.
  void Set(const std::string& name, const std::string& value) {
    const std::string answer = Ask(name, value);
    if (answer != "ok") throw std::runtime_error("the server answers \"" + answer + "\": " + Log());
  }
  std::string Ask(const std::string& name, const std::string& value) {
    const std::string line = name + " = " + value + "\n";
    return write(_input, line.data(), line.size()) == static_cast<ssize_t>(line.size()) ? _ReadLine() : "";
  }

  // Ends the server as its parent's end does; returns its exit code.
  int Stop() {
    if (_process == 0) return 0;
    close(_input);
    return _Wait();
  }
  void Kill() {
    kill(_process, SIGKILL);
    close(_input);
    _Wait();
  }

  void Signal(int signal) const { kill(_process, signal); }

  // That it has taken since its start.
  double ProcessorSeconds() const {
    clockid_t clock{};
    timespec time{};
    if (clock_getcpuclockid(_process, &clock) != 0 || clock_gettime(clock, &time) != 0)
      throw std::runtime_error("the server has no clock");
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
  }

  // The most that it has had, in bytes.
  size_t Memory() const {
    std::ifstream status("/proc/" + std::to_string(_process) + "/status");
    for (std::string word; status >> word;) {
      size_t kilobytes = 0;
      if (word == "VmHWM:" && status >> kilobytes) return kilobytes * 1024;
    }
    return 0;
  }

  const std::filesystem::path& Data() const { return _data; }
  std::filesystem::path GameSettings() const { return _data / "game.settings"; }
  std::string Log() const {
    std::ifstream file(_data / "server.log");
    return {std::istreambuf_iterator<char>(file), {}};
  }

 private:
  std::string _ReadLine() {
    std::string line;
    for (int sign; (sign = fgetc(_output)) != EOF && sign != '\n';) line += static_cast<char>(sign);
    return line;
  }
  int _Wait() {
    int status = 0;
    waitpid(_process, &status, 0);
    fclose(_output);
    _process = 0;
    return status;
  }

  std::filesystem::path _data;
  bool _ownsData = false;
  pid_t _process = 0;
  int _input = -1;
  FILE* _output = nullptr;
};
