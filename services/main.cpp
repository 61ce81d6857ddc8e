/*
 * Starts the game's server and runs it until its standard input ends. main reads the options,
 * RunServer prepares the process and the data folder, and Serve opens the sockets, fills the
 * settings and starts the services. After "ready", Serve reads commands and hands each to Obey,
 * which answers with one text. Trouble at the start becomes a sentence on standard output and exit
 * code 1; wrong options print the usage and give 2.
 */
#include <malloc.h>
#include <sys/stat.h>

#include <csignal>
#include <iostream>

#include "chat/Chat.h"
#include "core/Call.h"
#include "core/DataFolder.h"
#include "core/Feature.h"
#include "core/Log.h"
#include "multiplayer/relay/Relay.h"
#include "network/Front.h"

namespace {

using namespace services;

constexpr const char* usage =
    R"(orlunde-server --data FOLDER --content FOLDER [--bundles FOLDER] [--port NUMBER]
               [--host ADDRESS] [--identity FILE] [--set NAME=VALUE]...

Serves the game at 127.0.0.1, or at another IPv4 address of this machine with a certificate for that.
FOLDER/game.settings tells the game how to reach it.
Writes "ready" when it can be reached, or else one sentence that says why not. Then it reads lines "name = value"
that change its settings, answers "ok" to each, and ends with its input, so it never outlives the program that
started it. Servers that name the same --identity share their keys.
)";

constexpr const char* loopback = "127.0.0.1";

struct Options {
  std::string data;
  std::string content;
  std::string bundles;
  std::string identity;
  std::string host = loopback;
  int port = 0;
  std::vector<std::string> settings;
};

std::optional<Options> ReadOptions(const std::vector<std::string>& words) {
  Options options;
  // Options come as pairs of name and value, so an odd count is refused before words[i + 1] could
  // reach past the end.
  if (words.size() % 2 != 0) return std::nullopt;
  // For a repeated option the last value holds, except that each --set is kept, in order.
  for (size_t i = 0; i < words.size(); i += 2) {
    const std::string &name = words[i], &value = words[i + 1];
    if (name == "--data")
      options.data = value;
    else if (name == "--content")
      options.content = value;
    else if (name == "--bundles")
      options.bundles = value;
    else if (name == "--identity")
      options.identity = value;
    else if (name == "--host")
      options.host = value;
    else if (name == "--port")
      options.port = static_cast<int>(ToNumber(value));
    else if (name == "--set")
      options.settings.push_back(value);
    else
      return std::nullopt;
  }
  if (options.data.empty() || options.content.empty()) return std::nullopt;
  return options;
}

// A line of the input: a feature's command, for one player or several ("give 1,2"), "whose session = ID", a
// fault of the chat, something for the relay ("relay clock"), or a setting. "ok" is the answer to those that
// have no other.
std::string Obey(World& world, SocketServer& chat, relay::Relay& relay, const std::string& line) {
  // The fixed commands are tried first, then those of the features, and whatever matches none is
  // taken as a setting.
  const auto assignment = ReadAssignment(line);
  const std::string& value = assignment.second;
  const std::vector<std::string> words = Split(assignment.first, ' ');
  if (assignment.first == "whose session") return std::to_string(world.OwnersOfSessions({value}).at(0));
  if (assignment.first == "chat fault") {
    chat.SetFault(value);
    return "ok";
  }
  if (words.size() > 1 && words[0] == "relay") {
    // Cuts off "relay " with its space, so "relay clock" reaches the relay as "clock".
    relay.Obey(assignment.first.substr(words[0].size() + 1), value);
    return "ok";
  }
  for (const Feature& feature : Features()) {
    for (const Command& command : feature.commands) {
      // A command needs its name and one word of players. "give" alone doesn't match and would
      // fall through to the settings.
      if (words.size() != 2 || words[0] != command.name) continue;
      std::string answer = "ok";
      // All the players of a line are handled in one run with one reply, so the line gets a single
      // answer however many it names.
      world.Run([&](Call& call) {
        for (const int64_t uid : ToNumbers(words[1])) command.run(call, uid, value);
        if (!call.reply.empty()) answer = call.reply.dump();
      });
      return answer;
    }
  }
  world.settings.Set(assignment.first, value);
  return "ok";
}

void Serve(const Options& options, DataFolder& folder) {
  Database& database = folder.OpenDatabase();
  Identity identity = folder.LoadIdentity(options.identity);
  Ports ports(database, options.host);
  // Any other address needs a certificate that names it, issued by the folder's own authority. It
  // must be in place before the identity goes to the sockets below.
  if (options.host != loopback) identity = CertifiedFor(options.host, folder.LoadAuthority(), identity);

  Settings settings;
  Guests guests(options.host, settings);
  Front front(ports, options.port, identity, settings, guests);
  SocketServer chatSockets(ports.Open("chat"), identity, settings, guests);
  relay::Relay relay(ports.Open("relay"), identity, guests);
  // Addresses are known only once the sockets are open, and the marks must be defined before the
  // settings that use them are read.
  settings.DefineMark("@CHAT", chatSockets.Address());
  settings.DefineMark("@RELAY", relay.Address());
  settings.DefineMark("@SERVER", front.Address());
  settings.DefineMark("@PUBLIC", front.PagesAddress());
  settings.DefineMark("@PAGES", front.PagesAddress() + "/pages");
  settings.Read(options.content + "/server");
  // Comes after the content's file, so the command line wins. The log's limit then sees the final
  // values.
  for (const std::string& line : options.settings) settings.Change(line);
  LimitLog(settings);

  World world(settings, database, options.content, options.bundles);
  Api api(world, identity);
  folder.WriteGameSettings(identity, settings.Group("game."));

  relay.Start(world);
  front.Start(api, world);
  Chat chat(chatSockets, world);
  // Written only after relay, front and chat are set up, since the starter takes it as leave to
  // connect. endl also flushes, without which the word could wait in the buffer of a pipe.
  std::cout << "ready" << std::endl;
  for (std::string line; std::getline(std::cin, line);) {
    // A line that fails costs only itself: its error is the answer, and the next line is read as
    // usual.
    try {
      std::cout << Obey(world, chatSockets, relay, line) << std::endl;
    } catch (const std::exception& error) {
      std::cout << error.what() << std::endl;
    }
  }
  // At once, whatever connections are still open.
  world.Close();
  folder.Close();
  // Ends the process without running destructors, which might wait for open connections. That is
  // why the world and the folder are closed by hand just before, and why Serve never returns
  // normally.
  std::_Exit(0);
}

void RunServer(const Options& options) {
  umask(077);                          // the data holds keys
  // With the signal ignored, a write beyond the limit fails with an error instead of killing the
  // process.
  signal(SIGXFSZ, SIG_IGN);            // a limit on files is a full disk
  // Blocks of 1 MiB and more get their own mapping, which goes back to the system when freed.
  // Setting the value also stops glibc from raising it by itself.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // or each thread keeps what its longest download took
  mallopt(M_TRIM_THRESHOLD, 1 << 20);  // or it gives memory back after each request, and fetches it anew
  // Stands outside the try block because the handler needs it to explain the error.
  DataFolder folder(options.data);
  try {
    Serve(options, folder);
  } catch (const Database::Error& error) {
    if (error.cause == Database::Error::Cause::Other) throw;
    throw folder.Explain(error.cause);
  }
}

}  // namespace

int main(int count, char** arguments) {
  const std::optional<Options> options = ReadOptions({arguments + 1, arguments + count});
  if (!options) {
    std::cerr << usage;
    return 2;
  }
  try {
    RunServer(*options);
    return 0;
  } catch (const DataFolder::Trouble& trouble) {
    // This text is a whole sentence already; the one below is only a cause and gets a sentence
    // around it.
    std::cout << trouble.what() << std::endl;
  } catch (const std::exception& error) {
    std::cout << "The game's server can't start: " << error.what() << "." << std::endl;
  }
  return 1;
}
