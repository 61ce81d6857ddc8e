/*
 * Wraps OpenSSL for ciphers, RSA, MD5, Base64 and random bytes, with strings in and out. AES and
 * DES both run through `RunCipher`; RSA keys are built by `MakeKey` and used by `RunRsa`. Key or
 * start values of the wrong length are the caller's mistake and throw, while input that can't be
 * decrypted or decoded gives none. OpenSSL's objects are held by owners that free them on each way
 * out.
 */
#include "engine/formats/Crypto.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include <climits>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace engine::Crypto {

namespace {

unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

// Takes the freeing function as a template argument, so the deleter has no state and a `Held`
// needs no stored function pointer.
template <auto Free>
struct Freeing {
  template <class T>
  void operator()(T* object) const {
    Free(object);
  }
};
template <class T, auto Free>
using Held = std::unique_ptr<T, Freeing<Free>>;

std::optional<std::string> RunCipher(const EVP_CIPHER* cipher, bool encrypt, std::string_view input,
                                     std::string_view key, std::string_view start) {
  // OpenSSL gets bare pointers and reads as many bytes as the cipher wants, so shorter strings
  // would be read past their end.
  if (key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(cipher)) ||
      start.size() != static_cast<size_t>(EVP_CIPHER_get_iv_length(cipher)))
    throw std::invalid_argument("a cipher's key or start value has the wrong length");
  // Leaves room for one more block, as OpenSSL counts in int.
  if (input.size() > INT_MAX - EVP_MAX_BLOCK_LENGTH) throw std::length_error("too much for a cipher");
  Held<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> run(EVP_CIPHER_CTX_new());
  // Padding adds up to a whole block: with AES, 5 bytes become 16, and 16 become 32.
  std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
  int size = 0, last = 0;
  // The last step writes behind what the update wrote, so its size is added below. On decrypting
  // it also fails if the input isn't made of whole blocks or its padding is wrong.
  if (!EVP_CipherInit_ex(run.get(), cipher, nullptr, Bytes(key), Bytes(start), encrypt) ||
      !EVP_CipherUpdate(run.get(), Bytes(output), &size, Bytes(input), static_cast<int>(input.size())) ||
      !EVP_CipherFinal_ex(run.get(), Bytes(output) + size, &last))
    return {};
  output.resize(static_cast<size_t>(size) + static_cast<size_t>(last));
  return output;
}

const EVP_CIPHER* Aes(std::string_view key) {
  // Lengths other than 16 go on as AES-256, so that `RunCipher` refuses all but 32: a key of 24
  // bytes throws.
  return key.size() == 16 ? EVP_aes_128_cbc() : EVP_aes_256_cbc();
}

// Triple DES with three equal keys is single DES, which OpenSSL only has in a module of its own.
std::string ThreeTimes(std::string_view key) {
  // 8 bytes become the 24 that the cipher wants. Another length, such as 7, gives 21 and throws in
  // `RunCipher`.
  std::string keys;
  for (int i = 0; i < 3; ++i) keys += key;
  return keys;
}

using Number = Held<BIGNUM, BN_clear_free>;

// The names and bytes of an RSA key's numbers.
using Numbers = std::initializer_list<std::pair<const char*, std::string_view>>;

// Gives null if a number is empty, zero or longer than 2048 bytes, or if OpenSSL refuses them
// together. Otherwise the caller owns the key.
evp_pkey_st* MakeKey(int kind, Numbers numbers) {
  Held<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
  // The builder only keeps pointers to the numbers. Growing the vector moves the owners, not the
  // numbers themselves, so those pointers stay valid.
  std::vector<Number> held;  // until the parameters are built
  for (const auto& [name, bytes] : numbers) {
    if (bytes.empty() || bytes.size() > 2048) return nullptr;
    held.emplace_back(BN_bin2bn(Bytes(bytes), static_cast<int>(bytes.size()), nullptr));
    if (BN_is_zero(held.back().get())) return nullptr;
    OSSL_PARAM_BLD_push_BN(builder.get(), name, held.back().get());
  }
  // From here on the parameters hold copies of the numbers.
  Held<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
  Held<EVP_PKEY_CTX, EVP_PKEY_CTX_free> making(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  EVP_PKEY* key = nullptr;
  if (EVP_PKEY_fromdata_init(making.get()) <= 0 ||
      EVP_PKEY_fromdata(making.get(), &key, kind, parameters.get()) <= 0)
    return nullptr;
  return key;
}

using Begin = int (*)(EVP_PKEY_CTX*);
using Run = int (*)(EVP_PKEY_CTX*, unsigned char*, size_t*, const unsigned char*, size_t);

// Encrypting and decrypting differ only in the two functions passed in. The beginning has to come
// first, as the padding is set for the operation it starts.
std::optional<std::string> RunRsa(evp_pkey_st* key, Begin begin, Run run, std::string_view input) {
  Held<EVP_PKEY_CTX, EVP_PKEY_CTX_free> context(EVP_PKEY_CTX_new(key, nullptr));
  std::string output(static_cast<size_t>(EVP_PKEY_get_size(key)), '\0');
  // Goes in as the room there is and comes out as the bytes written, which on decrypting are fewer
  // than the modulus has.
  size_t size = output.size();
  if (begin(context.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
      run(context.get(), Bytes(output), &size, Bytes(input), input.size()) <= 0)
    return {};
  output.resize(size);
  return output;
}

}  // namespace

std::string EncryptAes(std::string_view plain, std::string_view key, std::string_view start) {
  // A failure inside OpenSSL makes `value` throw `std::bad_optional_access`, as there is no input
  // that could be damaged.
  return RunCipher(Aes(key), true, plain, key, start).value();
}
std::optional<std::string> DecryptAes(std::string_view encrypted, std::string_view key,
                                      std::string_view start) {
  return RunCipher(Aes(key), false, encrypted, key, start);
}
std::string EncryptDes(std::string_view plain, std::string_view key, std::string_view start) {
  // Triple DES encrypts, decrypts and encrypts again. With equal keys the first two steps cancel
  // out, which leaves single DES.
  return RunCipher(EVP_des_ede3_cbc(), true, plain, ThreeTimes(key), start).value();
}
std::optional<std::string> DecryptDes(std::string_view encrypted, std::string_view key,
                                      std::string_view start) {
  return RunCipher(EVP_des_ede3_cbc(), false, encrypted, ThreeTimes(key), start);
}

// Takes over the key. Copies of an `RsaKey` share it, and the last one frees it.
RsaKey::RsaKey(evp_pkey_st* key) : _key(key, EVP_PKEY_free) {}

std::optional<RsaKey> RsaKey::Public(std::string_view modulus, std::string_view exponent) {
  evp_pkey_st* key =
      MakeKey(EVP_PKEY_PUBLIC_KEY, {{OSSL_PKEY_PARAM_RSA_N, modulus}, {OSSL_PKEY_PARAM_RSA_E, exponent}});
  return key ? std::optional(RsaKey(key)) : std::nullopt;
}

std::optional<RsaKey> RsaKey::Private(const PrivateNumbers& numbers) {
  // All eight numbers are needed, since `MakeKey` refuses an empty one; the primes and their
  // exponents aren't worked out from the others.
  evp_pkey_st* key = MakeKey(EVP_PKEY_KEYPAIR, {{OSSL_PKEY_PARAM_RSA_N, numbers.modulus},
                                                {OSSL_PKEY_PARAM_RSA_E, numbers.publicExponent},
                                                {OSSL_PKEY_PARAM_RSA_D, numbers.privateExponent},
                                                {OSSL_PKEY_PARAM_RSA_FACTOR1, numbers.prime1},
                                                {OSSL_PKEY_PARAM_RSA_FACTOR2, numbers.prime2},
                                                {OSSL_PKEY_PARAM_RSA_EXPONENT1, numbers.exponent1},
                                                {OSSL_PKEY_PARAM_RSA_EXPONENT2, numbers.exponent2},
                                                {OSSL_PKEY_PARAM_RSA_COEFFICIENT1, numbers.coefficient}});
  return key ? std::optional(RsaKey(key)) : std::nullopt;
}

std::optional<std::string> RsaKey::Encrypt(std::string_view plain) const {
  return RunRsa(_key.get(), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, plain);
}
std::optional<std::string> RsaKey::Decrypt(std::string_view encrypted) const {
  return RunRsa(_key.get(), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, encrypted);
}

std::string Md5(std::string_view bytes) {
  std::string digest(16, '\0');
  // OpenSSL may be set up without MD5, as in its FIPS mode, so the result has to be checked.
  if (!EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, EVP_md5(), nullptr))
    throw std::runtime_error("MD5 is not available");
  return digest;
}

std::string Hex(std::string_view bytes) {
  constexpr char Digits[] = "0123456789abcdef";
  std::string text;
  for (char c : bytes) {
    // A char may be signed, and shifting a negative one would give an index before the digits. The
    // byte 0xAF gives "af".
    text += Digits[static_cast<unsigned char>(c) >> 4];
    text += Digits[c & 15];
  }
  return text;
}

std::string ToBase64(std::string_view bytes) {
  // Four digits for three bytes: up to this size the text's length still fits into an int.
  if (bytes.size() > INT_MAX / 4 * 3) throw std::length_error("too much for Base64");
  // Rounds up to whole groups of three: 4 bytes give 8 digits.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  // OpenSSL also writes a zero behind the text, which falls on the string's own terminator.
  EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string digits(text);
  std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  // Counts the "=" at the end. There may be two at most, and none further ahead.
  size_t ends = digits.size() - (digits.find_last_not_of('=') + 1);
  if (digits.size() > INT_MAX || ends > 2 || digits.find('=') < digits.size() - ends) return {};
  std::string bytes(digits.size() / 4 * 3, '\0');
  int count = EVP_DecodeBlock(Bytes(bytes), Bytes(std::string_view(digits)), static_cast<int>(digits.size()));
  // OpenSSL counts each "=" as a zero byte: "QQ==" gives 3 bytes, of which 2 are cut off below,
  // leaving "A". For "QUI", which is no whole group of four, it gives -1. An empty text gives
  // empty bytes.
  if (count != static_cast<int>(bytes.size())) return {};
  bytes.resize(bytes.size() - ends);
  return bytes;
}

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  // Throws rather than return bytes that could be foreseen, so callers needn't check.
  if (count > INT_MAX || RAND_bytes(Bytes(bytes), static_cast<int>(count)) != 1)
    throw std::runtime_error("no secure random numbers");
  return bytes;
}

std::string NewGuid() {
  std::string bytes = RandomBytes(16);
  // Marks a random GUID, version 4: the third group begins with 4, so 0xd7 becomes 0x47.
  bytes[6] = static_cast<char>(0x40 | (bytes[6] & 0x0f));
  // The two highest bits become 10, so the fourth group begins with 8, 9, a or b: 0xff becomes
  // 0xbf.
  bytes[8] = static_cast<char>(0x80 | (bytes[8] & 0x3f));
  std::string guid = Hex(bytes);
  // The places count the dashes already put in, so they have to go from low to high. 32 digits
  // become 36 characters.
  for (size_t place : {8, 13, 18, 23}) guid.insert(place, "-");
  return guid;
}

}  // namespace engine::Crypto
