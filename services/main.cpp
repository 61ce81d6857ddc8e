#include <sys/stat.h>

#include <filesystem>
#include <fstream>
#include <iostream>

#include "core/Front.h"

namespace {

using namespace services;

constexpr const char* usage =
    "orlunde-server --data FOLDER --content FOLDER [--bundles FOLDER] [--port NUMBER] [--set NAME=VALUE]...\n"
    "\n"
    "Serves the game on this machine. FOLDER/game.settings tells the game how to reach it.\n"
    "Writes \"ready\" when it can be reached. Then it reads lines \"name = value\" that change its settings, "
    "answers\n"
    "\"ok\" to each, and ends with its input, so it never outlives the program that started it.\n";

struct Options {
  std::string data;
  std::string content;
  std::string bundles;
  int port = 0;
  std::vector<std::string> settings;
};

Options ReadOptions(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i];
    if (i + 1 == count) throw std::invalid_argument(name + " needs a value");
    const std::string value = arguments[i + 1];
    if (name == "--data")
      options.data = value;
    else if (name == "--content")
      options.content = value;
    else if (name == "--bundles")
      options.bundles = value;
    else if (name == "--port")
      options.port = std::stoi(value);
    else if (name == "--set")
      options.settings.push_back(value);
    else
      throw std::invalid_argument("unknown option " + name);
  }
  if (options.data.empty() || options.content.empty())
    throw std::invalid_argument("--data and --content are needed");
  return options;
}

Identity LoadIdentity(Database& database) {
  Database::Transaction transaction(database);
  database.Run(
      "CREATE TABLE IF NOT EXISTS identity (authority TEXT, certificate TEXT, certificateKey TEXT, serverKey "
      "TEXT, clientKey TEXT, checkText TEXT)");
  const auto kept = database.Run("SELECT * FROM identity");
  if (!kept.empty()) return {kept[0][0], kept[0][1], kept[0][2], kept[0][3], kept[0][4], kept[0][5]};
  const Identity made = MakeIdentity();
  database.Run("INSERT INTO identity VALUES (?, ?, ?, ?, ?, ?)",
               {made.authority, made.certificate, made.certificateKey, made.serverKey, made.clientKey,
                made.checkText});
  transaction.Commit();
  return made;
}

void WriteFile(const std::filesystem::path& path, const std::string& text) {
  const std::filesystem::path written = path.string() + ".new";
  std::ofstream(written) << text;
  std::filesystem::rename(written, path);
}

// What the game needs to know to play on this server.
void WriteGameSettings(const std::filesystem::path& data, const Identity& identity,
                       const Settings& settings) {
  const std::string server = settings.Text("server");
  const std::filesystem::path authority = std::filesystem::absolute(data / "authority.pem");
  WriteFile(authority, identity.authority);
  const std::pair<const char*, std::string> lines[] = {
      {"api-server", server},
      {"asset-server", server + "/bundles/"},
      {"staging-asset-server", server + "/bundles/"},
      {"development-asset-server", server + "/bundles/"},
      {"certificate-authority", authority},
      {"rsa-server-public-key-512", PublicKeyText(identity.serverKey)},
      {"rsa-client-private-key-512", PrivateKeyText(identity.clientKey)},
      {"proxy-check-secret", identity.checkText},
      {"terms-address", settings.Text("termsPage")},
      {"help-page", settings.Text("config.helpWebUrl")},
      {"product-address", settings.Text("officialSite")},
  };
  std::string text;
  for (const auto& [name, value] : lines) text += std::string(name) + " = " + value + "\n";
  WriteFile(data / "game.settings", text);
}

void Run(const Options& options) {
  umask(077);  // the data holds keys
  std::filesystem::create_directories(options.data);
  Database database(options.data + "/orlunde.db");
  const Identity identity = LoadIdentity(database);

  Settings settings;
  Front front(identity, settings, options.port);
  settings.Set("server", front.Address());
  settings.Read(options.content + "/server/settings.txt");
  for (const std::string& line : options.settings) settings.Set(line);

  const Tables master(options.content + "/master", front.Address());
  const Tables lists(options.content + "/server", front.Address());
  Content content(options.content + "/server", options.bundles);
  Api api({settings, database, master, lists, content}, identity);
  WriteGameSettings(options.data, identity, settings);

  front.Start(api, content);
  std::cout << "ready" << std::endl;
  for (std::string line; std::getline(std::cin, line);) {
    settings.Set(line);
    std::cout << "ok" << std::endl;
  }
  front.Stop();
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Run(ReadOptions(count, arguments));
  } catch (const std::invalid_argument& error) {
    std::cerr << error.what() << "\n\n" << usage;
    return 2;
  } catch (const std::exception& error) {
    std::cerr << "orlunde-server: " << error.what() << std::endl;
    return 1;
  }
}
