/*
 * Encrypts a text by packing it as gzip, running AES-256 in CBC mode over that with a fresh
 * secret, and putting the secret in front, encrypted with RSA. Decrypt takes the same steps
 * backwards. Both use the key pair that the constructor generates and also publishes as texts.
 */
#include "server/PlainCipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>
#include <zlib.h>

#include <cstdlib>

namespace {

using Byte = unsigned char;

// Drops the const for libraries that take plain pointers. Where they write through it, the string
// passed in is not const.
Byte* Bytes(const std::string& text) {
  return reinterpret_cast<Byte*>(const_cast<char*>(text.data()));
}

// Base64 makes 4 characters of every 3 bytes begun: 94 bytes give 96 / 3 * 4 = 128. The null that
// EVP_EncodeBlock adds falls on the string's own terminator. As der starts out null, the writer
// allocates it, and it is freed here.
std::string Text(const EVP_PKEY* key, int (*write)(const EVP_PKEY*, Byte**)) {
  Byte* der = nullptr;
  int size = write(key, &der);
  std::string text(static_cast<size_t>(size + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Bytes(text), der, size);
  OPENSSL_free(der);
  return text;
}

// The key points to 48 bytes: 32 of key, then 16 of initialisation vector. Padding adds 1 to 16
// bytes, so 32 bytes become 48, which the extra room covers.
std::string Aes(const std::string& input, const Byte* key, int encrypt) {
  std::string output(input.size() + 16, '\0');
  EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
  int size = 0, last = 0;
  EVP_CipherInit_ex(context, EVP_aes_256_cbc(), nullptr, key, key + 32, encrypt);
  EVP_CipherUpdate(context, Bytes(output), &size, Bytes(input), static_cast<int>(input.size()));
  EVP_CipherFinal_ex(context, Bytes(output) + size, &last);
  EVP_CIPHER_CTX_free(context);
  output.resize(static_cast<size_t>(size + last));
  return output;
}

}  // namespace

PlainCipher::PlainCipher() {
  EVP_PKEY* key = EVP_RSA_gen(512);
  _key = key;
  publicKey = Text(key, i2d_PUBKEY);
  privateKey = Text(key, i2d_PrivateKey);
}
PlainCipher::~PlainCipher() {
  // The object owns the key, which is why it can't be copied.
  EVP_PKEY_free(static_cast<EVP_PKEY*>(_key));
}

std::string PlainCipher::Encrypt(const std::string& text) const {
  z_stream stream{};
  // Adding 16 to the window bits asks for a gzip header. The room from deflateBound lets one call
  // with Z_FINISH do it all.
  deflateInit2(&stream, 9, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
  std::string packed(deflateBound(&stream, text.size()), '\0');
  stream.next_in = Bytes(text);
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = Bytes(packed);
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);

  Byte secret[48];
  RAND_bytes(secret, sizeof secret);
  // A 512-bit key yields 64 bytes. The padding needs at least 11 of them, so the 48 of the secret
  // fit.
  std::string block(64, '\0');
  size_t size = block.size();
  EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(static_cast<EVP_PKEY*>(_key), nullptr);
  EVP_PKEY_encrypt_init(context);
  EVP_PKEY_encrypt(context, Bytes(block), &size, secret, sizeof secret);
  EVP_PKEY_CTX_free(context);
  return block + Aes(packed, secret, 1);
}

std::string PlainCipher::Decrypt(const std::string& bytes) const {
  Byte secret[64];
  size_t size = sizeof secret;
  EVP_PKEY_CTX* context = EVP_PKEY_CTX_new(static_cast<EVP_PKEY*>(_key), nullptr);
  EVP_PKEY_decrypt_init(context);
  // The input must begin with the 64-byte block; what follows it is the AES part.
  EVP_PKEY_decrypt(context, secret, &size, Bytes(bytes), 64);
  EVP_PKEY_CTX_free(context);
  std::string packed = Aes(bytes.substr(64), secret, 0);

  // Room for 4,194,304 bytes, the most that a decrypted text can have here.
  std::string text(4 << 20, '\0');
  z_stream stream{};
  inflateInit2(&stream, 15 + 16);
  stream.next_in = Bytes(packed);
  stream.avail_in = static_cast<uInt>(packed.size());
  stream.next_out = Bytes(text);
  stream.avail_out = static_cast<uInt>(text.size());
  inflate(&stream, Z_FINISH);
  text.resize(stream.total_out);
  inflateEnd(&stream);
  return text;
}
