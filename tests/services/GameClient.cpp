/*
 * Speaks the game's protocol to a server under test. The constructor takes address, certificate
 * and keys from the settings file that the server wrote. Make collects the parameters and the hash
 * expected in return, Encrypt packs them, and Send posts them and unpacks the reply the same way
 * backwards. AccountCall and LastCall add the account's parameters, so uid and session have to be
 * set first, by RegisterAndLogin, by Take or by hand. Send also learns the server's time from each
 * reply, and the next Make uses it.
 */
#include "services/GameClient.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>
#include <zlib.h>

#include <atomic>
#include <csignal>
#include <ctime>

namespace {

using Bytes = std::vector<unsigned char>;

// Four signs make three bytes, and the decoder fills the places of the padding with zeros, so one
// byte is taken off for each "=": "QQ==" gives three bytes, of which one stays. Text that is empty
// or not valid gives no bytes.
Bytes FromBase64(const std::string& text) {
  Bytes bytes(text.size() / 4 * 3);
  if (bytes.empty() || EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()),
                                       static_cast<int>(text.size())) < 0) {
    return {};
  }
  for (size_t i = text.size(); text[--i] == '=';) bytes.pop_back();
  return bytes;
}

// The key has 48 bytes: 32 for AES-256 and then 16 for the initialisation vector. The input may
// grow by up to one block of 16, for which the output leaves room. If the last block doesn't
// decrypt to proper padding, the result is empty.
Bytes Aes(const Bytes& key, const Bytes& input, bool encrypt) {
  EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
  Bytes output(input.size() + 16);
  int size = 0;
  int rest = 0;
  EVP_CipherInit_ex(context, EVP_aes_256_cbc(), nullptr, key.data(), key.data() + 32, encrypt);
  EVP_CipherUpdate(context, output.data(), &size, input.data(), static_cast<int>(input.size()));
  const bool whole = EVP_CipherFinal_ex(context, output.data() + size, &rest) == 1;
  EVP_CIPHER_CTX_free(context);
  output.resize(whole ? size + rest : 0);
  return output;
}

// The key block: 48 bytes in 64, with PKCS #1 v1.5 padding.
Bytes Rsa(EVP_PKEY* key, const Bytes& input, bool encrypt) {
  // Takes over the key and frees it at the end, so a caller passes a freshly decoded one each
  // time. The padding takes at least 11 of the 64 bytes, which leaves 53, enough for the 48.
  EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(key, nullptr);
  Bytes output(64);
  size_t size = output.size();
  int result = encrypt ? EVP_PKEY_encrypt_init(context) : EVP_PKEY_decrypt_init(context);
  EVP_PKEY_CTX_set_rsa_padding(context, RSA_PKCS1_PADDING);
  result = encrypt ? EVP_PKEY_encrypt(context, output.data(), &size, input.data(), input.size())
                   : EVP_PKEY_decrypt(context, output.data(), &size, input.data(), input.size());
  EVP_PKEY_CTX_free(context);
  EVP_PKEY_free(key);
  output.resize(result == 1 ? size : 0);
  return output;
}

Bytes Gzip(const std::string& text) {
  z_stream stream{};
  // 31 is the largest window, 15, plus 16, which asks zlib for a gzip header and trailer.
  deflateInit2(&stream, 9, Z_DEFLATED, 31, 9, Z_DEFAULT_STRATEGY);
  // deflate is called once, so the whole result has to fit. The 100 bytes are for header, trailer
  // and text that doesn't shrink.
  Bytes zipped(text.size() + 100);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = zipped.data();
  stream.avail_out = static_cast<uInt>(zipped.size());
  deflate(&stream, Z_FINISH);
  zipped.resize(stream.total_out);
  deflateEnd(&stream);
  return zipped;
}

std::string Gunzip(Bytes zipped) {
  z_stream stream{};
  inflateInit2(&stream, 31);
  std::string text;
  stream.next_in = zipped.data();
  stream.avail_in = static_cast<uInt>(zipped.size());
  int result = Z_OK;
  while (result == Z_OK) {
    text.resize(text.size() + 65536);
    // Set anew in each round, because resize may have moved the text. 100000 bytes take two
    // rounds: the buffer grows to 65536, then to 131072, and is cut to 100000 at the end.
    stream.next_out = reinterpret_cast<Bytef*>(text.data()) + stream.total_out;
    stream.avail_out = static_cast<uInt>(text.size() - stream.total_out);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  // Input that is cut short or damaged never reaches the end of the stream, and then the text is
  // empty rather than partial.
  text.resize(result == Z_STREAM_END ? stream.total_out : 0);
  inflateEnd(&stream);
  return text;
}

}  // namespace

std::string Md5(const std::string& text) {
  unsigned char digest[16];
  EVP_Digest(text.data(), text.size(), digest, nullptr, EVP_md5(), nullptr);
  std::string hex;
  for (const unsigned char byte : digest) {
    char digits[3];
    // The leading zero matters: without it a byte such as 0a would give one digit, and the hash
    // would be shorter than 32.
    snprintf(digits, sizeof digits, "%02x", byte);
    hex += digits;
  }
  return hex;
}

GameClient::GameClient(const ServerProcess& server, std::string deviceKey, std::string ownAddress)
    : from(std::move(ownAddress)), device(std::move(deviceKey)) {
  signal(SIGPIPE, SIG_IGN);  // a server that has ended is told of by its answer
  std::ifstream file(server.GameSettings());
  for (std::string line; std::getline(file, line);) {
    // Cuts at the first " = ", so a value may contain the same signs again. Lines without it are
    // skipped, and a missing setting that is needed below throws from at.
    const auto sign = line.find(" = ");
    if (sign != std::string::npos) _settings[line.substr(0, sign)] = line.substr(sign + 3);
  }
  _http = std::make_unique<httplib::Client>(_settings.at("api-server"));
  _http->set_ca_cert_path(_settings.at("certificate-authority"));
  _http->enable_server_certificate_verification(true);
  _http->set_interface(from);
  _http->set_tcp_nodelay(true);
  _http->set_read_timeout(60);
}

GameClient::Request GameClient::Make(const std::string& path, const Parameters& own) {
  // The server's time as far as it is known: the own clock plus the shift from the last reply.
  const std::string now = std::to_string(std::time(nullptr) + _clockShift);
  static std::atomic<int> made = 0;
  char nonce[44];
  // 24 letters, 12 digits of time and 7 of the counter make 43 signs, and the closing zero fills
  // the 44. The counter is shared by all clients in the program, so two requests in the same
  // second still differ.
  snprintf(nonce, sizeof nonce, "%-24.24s%012ld%07d", "abcdefghijklmnopqrstuvEE", std::stol(now), ++made);
  Json parameters = Json::object();
  for (const auto& [name, value] : own) parameters[name] = value;
  // Set after the caller's own parameters, so these values win over any of the same name.
  for (const auto& [name, value] : Parameters{{"namespace", "orlunde"},
                                              {"localTimestamp", now},
                                              {"serverTimestamp", now},
                                              {"platform", "android"},
                                              {"version", "1.0"},
                                              {"systemInfo", "test"},
                                              {"build", "1"},
                                              {"pstring", nonce}}) {
    parameters[name] = value;
  }
  // Send compares this with the hash in the reply. It depends on this request's time and nonce, so
  // it fits no other request.
  Request request{path, "", "", Md5(now + Setting("proxy-check-secret") + nonce)};
  for (const char* name : {"uid", "localTimestamp", "serverTimestamp", "platform", "version", "namespace"}) {
    // A client that has no account yet sends no uid.
    if (!parameters.contains(name)) continue;
    request.query +=
        (request.query.empty() ? "?" : "&") + std::string(name) + "=" + parameters[name].get<std::string>();
  }
  request.body = Encrypt(parameters.dump());
  return request;
}

std::string GameClient::Encrypt(const std::string& plain) const {
  // A new key for each message. The body is that key in an RSA block of 64 bytes, followed by the
  // zipped text encrypted with it.
  Bytes key(48);
  RAND_bytes(key.data(), static_cast<int>(key.size()));
  const Bytes der = FromBase64(Setting("rsa-server-public-key-512"));
  // d2i_PUBKEY moves the pointer it is given, so it gets one of its own.
  const unsigned char* start = der.data();
  Bytes body = Rsa(d2i_PUBKEY(nullptr, &start, static_cast<long>(der.size())), key, true);
  const Bytes text = Aes(key, Gzip(plain), true);
  body.insert(body.end(), text.begin(), text.end());
  return {body.begin(), body.end()};
}

// Gives null when there is no answer or it can't be unpacked, so a test sees the failure in the
// reply. JSON without a serverTime throws instead. The HTTP status is not looked at.
GameClient::Json GameClient::Send(const Request& request) {
  const auto response =
      _http->Post("/api/" + request.path + request.query, request.body, "application/x-www-form-urlencoded");
  if (!response) return nullptr;
  const Bytes bytes = FromBase64(response->body);
  // The first 64 bytes are the key block; with nothing behind it there is no text to read.
  if (bytes.size() <= 64) return nullptr;
  const Bytes der = FromBase64(Setting("rsa-client-private-key-512"));
  const unsigned char* start = der.data();
  const Bytes key = Rsa(d2i_PrivateKey(EVP_PKEY_RSA, nullptr, &start, static_cast<long>(der.size())),
                        {bytes.begin(), bytes.begin() + 64}, false);
  // Aes reads 48 bytes of key without asking, so a block that didn't decrypt has to stop here.
  if (key.size() != 48) return nullptr;
  const std::string text = Gunzip(Aes(key, {bytes.begin() + 64, bytes.end()}, false));
  Json reply = Json::parse(text, nullptr, false);
  if (reply.is_discarded()) return nullptr;
  // If the server says 1700000000 and the own clock 1700000500, the shift is -500. That keeps the
  // timestamps right when a test sets the server's clock.
  _clockShift = std::stoll(reply.at("serverTime").get<std::string>()) - std::time(nullptr);
  // Not sent by the server but added here for the tests. A reply without phash counts as wrong.
  reply["hashIsRight"] = reply.value("phash", "") == request.expectedHash;
  return reply;
}

GameClient::Request GameClient::MakeWithAccount(const std::string& path, const Parameters& own) {
  // The account goes first, so a test can replace its uid or session by passing another value of
  // that name.
  Parameters parameters = _Account();
  parameters.insert(parameters.end(), own.begin(), own.end());
  return Make(path, parameters);
}

GameClient::Json GameClient::AccountCall(const std::string& path, const Parameters& own) {
  return Send(MakeWithAccount(path, own));
}

GameClient::Json GameClient::LastCall(const std::string& path, const Parameters& own) {
  // The other way round from AccountCall: the account's parameters stand behind the caller's own.
  Parameters parameters = own;
  for (const auto& parameter : _Account()) parameters.push_back(parameter);
  return Call(path, parameters);
}

// A reply without these members throws, so a refused registration ends the test here instead of in
// a later request.
void GameClient::Take(const Json& reply) {
  uid = reply.at("data").at("uid");
  session = reply.at("data").at("sessionId");
}

void GameClient::RegisterAndLogin(const std::string& name) {
  Take(Call("user/register",
            {{"clientUniqueKey", device}, {"name", name}, {"monsterId", "1"}, {"loginType", "device"}}));
  // Needs the uid and session that Take has just stored.
  LastCall("user/login");
}

// Fetches a plain page, without the encryption of Send. The result is empty when the server didn't
// answer, so it must be checked before the status is read.
httplib::Result GameClient::Get(const std::string& path, const httplib::Headers& headers) {
  return _http->Get(path, headers);
}
