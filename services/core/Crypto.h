#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

struct evp_pkey_st;
struct ssl_ctx_st;

namespace services {

// Everything secret that a server is made with at its first start. All texts are PEM but the last.
struct Identity {
  std::string authority;    // the certificate that the game trusts; its key is not kept
  std::string certificate;  // this server's, signed by the authority
  std::string certificateKey;
  std::string serverKey;  // opens requests
  std::string clientKey;  // opens replies; the game gets it with its settings
  std::string checkText;  // what both sides mix into the hash of a reply
};
Identity MakeIdentity();

// What vouches for a server that others visit, at whatever address it has today. Both texts are PEM.
struct Authority {
  std::string certificate, key;
};
Authority MakeAuthority();
// The same identity, with this authority's certificate for the address.
Identity CertifiedFor(const std::string& host, const Authority& authority, Identity identity);
// The text as the owner of the identity signs it, for those who know his server key. In Base64.
std::string Signature(const Identity& identity, const std::string& text);

void UseIdentity(ssl_ctx_st* tls, const Identity& identity);

// The keys in the form in which the game's settings hold them.
std::string PublicKeyText(const std::string& pem);
std::string PrivateKeyText(const std::string& pem);

std::string Random(size_t bytes);
std::string Hex(const std::string& bytes);
std::string Md5(const std::string& text);     // 32 hexadecimal digits
std::string Sha256(const std::string& text);  // 32 bytes
std::string HashPassword(const std::string& password, const std::string& salt, int64_t rounds);  // slow

// Zipped and encrypted text; `key` is 48 bytes long, the AES key and the start vector.
std::string Pack(const std::string& text, const std::string& key);
std::optional<std::string> Unpack(const std::string& bytes, const std::string& key);

// The traffic cipher: a fresh key, encrypted for the receiver, in front of the packed text. Any thread may
// use it.
class TrafficCipher {
 public:
  explicit TrafficCipher(const Identity& identity);

  std::optional<std::string> OpenRequest(const std::string& body) const;
  std::string SealReply(const std::string& text) const;

 private:
  std::shared_ptr<evp_pkey_st> _serverKey, _clientKey;
};

}  // namespace services
