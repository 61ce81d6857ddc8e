/*
 * Packs requests and unpacks replies. Encrypt zips the text, encrypts it with AES under a new key
 * and puts that key in front as an RSA block; Decrypt goes the same way back. Both RSA keys are
 * decoded from the settings when first needed and kept in the shared state, while Decrypt with a
 * given decryptor touches none of that state. DerReader takes the DER form of the keys apart.
 */
#include "server/RSA.h"

#include <stdexcept>

#include "engine/formats/Compression.h"
#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"

namespace {

const engine::Setting serverKey512("rsa-server-public-key-512", "", "the game server's key, DER in Base64"),
    clientKey512("rsa-client-private-key-512", "", "the game's own key for replies, DER in Base64"),
    serverKey1024("rsa-server-public-key-1024", "", "the game server's longer key"),
    clientKey1024("rsa-client-private-key-1024", "", "the game's own longer key");

// 32 bytes make an AES-256 key and 16 an AES block, so the RSA block carries 48 bytes.
constexpr size_t AesKeySize = 32, StartSize = 16;
constexpr size_t KeyBlockSize = 64;  // of a reply, whatever key is in use

struct State {
  int32_t selectedKey = 0;
  RSA::Key encryptor, decryptor;
};
engine::Global<State> state;

// The elements of a DER text, one after the other.
class DerReader {
 public:
  explicit DerReader(std::string_view text) : _rest(text) {}

  // The content of the next element, empty for one of another kind or a cut one. A leading zero, which only
  // says that a number is positive or that all bits of a bit string count, is left out.
  std::string_view Take(char kind) {
    if (_Byte() != kind) return {};
    // Cast first, as char may be signed and 0x82 would then compare as a negative number.
    auto length = static_cast<uint8_t>(_Byte());
    size_t size = length;
    if (length == 0x81 || length == 0x82) {
      size = static_cast<uint8_t>(_Byte());
      // 0x82 announces two length bytes, the high one first: 01 22 gives 1 << 8 | 0x22 = 290.
      if (length == 0x82) size = size << 8 | static_cast<uint8_t>(_Byte());
    }
    if (size > _rest.size()) return {};
    std::string_view content = _rest.substr(0, size);
    _rest.remove_prefix(size);
    // A single zero stays, since it is the number 0; DecodeRSAPrivateKey relies on that for the
    // version.
    if (content.size() > 1 && content[0] == 0) content.remove_prefix(1);
    return content;
  }

 private:
  char _Byte() {
    // At the end it gives 0, which is none of the kinds asked for, so Take returns an empty
    // content instead of reading past the text.
    if (_rest.empty()) return 0;
    char byte = _rest[0];
    _rest.remove_prefix(1);
    return byte;
  }

  std::string_view _rest;
};
constexpr char Integer = 0x02, BitString = 0x03, Sequence = 0x30;

std::string FromBase64(const std::string& text) {
  return engine::Crypto::FromBase64(text).value_or("");
}

}  // namespace

int32_t& RSA::selectedKey() {
  return state->selectedKey;
}
std::string RSA::rsaServerPublicKey() {
  return (selectedKey() == 1 ? serverKey512 : serverKey1024).Get();
}
std::string RSA::rsaClientPrivateKey() {
  return (selectedKey() == 1 ? clientKey512 : clientKey1024).Get();
}

std::string RSA::Encrypt(std::string_view text) {
  // A key that fails to decode is not kept, so the next call tries again.
  if (!state->encryptor) state->encryptor = DecodeRSAPublicKey(FromBase64(rsaServerPublicKey()));
  if (!state->encryptor) throw std::runtime_error("no key of the game server");
  std::string key = engine::Crypto::RandomBytes(AesKeySize), start = engine::Crypto::RandomBytes(StartSize);
  std::optional<std::string> keyBlock = state->encryptor->Encrypt(key + start);
  if (!keyBlock) throw std::runtime_error("the game server's key is too short");
  return *keyBlock + engine::Crypto::EncryptAes(engine::Compression::Gzip(text), key, start);
}

const RSA::Key& RSA::rsaDecryptor() {
  if (!state->decryptor) state->decryptor = DecodeRSAPrivateKey(FromBase64(rsaClientPrivateKey()));
  return state->decryptor;
}

std::string RSA::Decrypt(std::string_view bytes, const Key& decryptor) {
  if (!decryptor) throw std::runtime_error("no key for replies");
  // Without this check substr would throw std::out_of_range, a logic_error, which
  // ServerReply::Open doesn't catch.
  if (bytes.size() < KeyBlockSize) throw std::runtime_error("too short for a reply");
  std::optional<std::string> key = decryptor->Decrypt(bytes.substr(0, KeyBlockSize));
  // Some versions of the library answer a damaged block with random bytes.
  if (!key || key->size() != AesKeySize + StartSize) throw std::runtime_error("a damaged key block");
  std::string_view block = *key;
  std::optional<std::string> packed = engine::Crypto::DecryptAes(
      bytes.substr(KeyBlockSize), block.substr(0, AesKeySize), block.substr(AesKeySize));
  if (!packed) throw std::runtime_error("a damaged ciphertext");
  std::optional<std::string> text = engine::Compression::Gunzip(*packed);
  if (!text) throw std::runtime_error("a damaged or oversized content");
  return std::move(*text);
}

RSA::Key RSA::DecodeRSAPublicKey(std::string_view der) {
  // The readers hold views into der, not copies, so der has to live until the key is made.
  DerReader info(DerReader(der).Take(Sequence));
  info.Take(Sequence);  // the algorithm
  DerReader numbers(DerReader(info.Take(BitString)).Take(Sequence));
  std::string_view modulus = numbers.Take(Integer), exponent = numbers.Take(Integer);
  return engine::Crypto::RsaKey::Public(modulus, exponent);
}

RSA::Key RSA::DecodeRSAPrivateKey(std::string_view der) {
  if (!der.starts_with("\x30\x81") && !der.starts_with("\x30\x82")) {
    engine::Log::Error("Wrong RSA private key format: Cannot determine endian type");
    return {};
  }
  DerReader numbers(DerReader(der).Take(Sequence));
  // The length is given because the literal alone would end at its zero and be empty.
  if (numbers.Take(Integer) != std::string_view("\0", 1)) return {};  // the version
  engine::Crypto::RsaKey::PrivateNumbers key;
  // PKCS#1 stores the numbers in just this order; changing the list would put them into the wrong
  // fields.
  for (std::string_view* number : {&key.modulus, &key.publicExponent, &key.privateExponent, &key.prime1,
                                   &key.prime2, &key.exponent1, &key.exponent2, &key.coefficient})
    *number = numbers.Take(Integer);
  return engine::Crypto::RsaKey::Private(key);
}
