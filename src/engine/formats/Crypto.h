#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct evp_pkey_st;

// Ciphers, digests and encodings over bytes. Reading gives none for what was damaged or made with another
// key.
namespace engine::Crypto {

// AES in CBC mode with PKCS#7 padding. The key has 16 or 32 bytes, the start value 16.
std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view start);
std::optional<std::string> DecryptAes(std::string_view encrypted, std::string_view key,
                                      std::string_view start);
// Single DES, likewise; key and start value have 8 bytes. It protects nothing: for old file formats only.
std::string EncryptDes(std::string_view plain, std::string_view key, std::string_view start);
std::optional<std::string> DecryptDes(std::string_view encrypted, std::string_view key,
                                      std::string_view start);

// An RSA key, public or private, with PKCS#1 v1.5 padding.
class RsaKey {
 public:
  // A key from its numbers, each as bytes with the highest first. None if they make no key.
  static std::optional<RsaKey> Public(std::string_view modulus, std::string_view exponent);
  struct PrivateNumbers {
    std::string_view modulus, publicExponent, privateExponent, prime1, prime2, exponent1, exponent2,
        coefficient;
  };
  static std::optional<RsaKey> Private(const PrivateNumbers& numbers);

  // None if the bytes don't fit: 11 fewer than the modulus has.
  std::optional<std::string> Encrypt(std::string_view plain) const;
  std::optional<std::string> Decrypt(std::string_view encrypted) const;  // with a private key

 private:
  explicit RsaKey(evp_pkey_st* key);
  std::shared_ptr<evp_pkey_st> _key;
};

std::string Md5(std::string_view bytes);  // 16 bytes
std::string Hex(std::string_view bytes);  // lower-case digits, two a byte

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // blanks and line ends are skipped

// Unpredictable.
std::string RandomBytes(size_t count);
std::string NewGuid();  // such as "0b5e9a6c-8d55-4b02-9c3f-5a1de7b7e0f1"

}  // namespace engine::Crypto
