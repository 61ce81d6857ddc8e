#pragma once

#include <string>

// The cipher of the server's traffic written straight down on zlib and OpenSSL, as the measure for the
// game's.
struct PlainCipher {
  PlainCipher();
  ~PlainCipher();
  PlainCipher(const PlainCipher&) = delete;

  std::string Encrypt(const std::string& text) const;
  std::string Decrypt(const std::string& bytes) const;

  std::string publicKey, privateKey;  // DER texts in Base64

 private:
  void* _key;
};
