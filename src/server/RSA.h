#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/formats/Crypto.h"

// The cipher of the game server's traffic: gzip and AES-256 under a fresh key, which travels in front,
// encrypted with the receiver's RSA key.
class RSA {
 public:
  using Key = std::optional<engine::Crypto::RsaKey>;

  // 1 for the keys of 512 bits, anything else for those of 1024. What it says at the first use of a key stays
  // in force.
  static int32_t& selectedKey();
  static std::string rsaServerPublicKey();  // Base64 of their DER forms
  static std::string rsaClientPrivateKey();

  static std::string Encrypt(std::string_view text);
  // Throws std::runtime_error for what can't be read.
  static std::string Decrypt(std::string_view bytes) { return Decrypt(bytes, rsaDecryptor()); }
  // The same for any thread, with the key from the main thread.
  static std::string Decrypt(std::string_view bytes, const Key& decryptor);
  static const Key& rsaDecryptor();

  static Key DecodeRSAPublicKey(std::string_view der);   // a SubjectPublicKeyInfo
  static Key DecodeRSAPrivateKey(std::string_view der);  // an RSAPrivateKey of PKCS#1
};
