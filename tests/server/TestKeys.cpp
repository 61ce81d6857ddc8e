/*
 * Generates the pair with OpenSSL and writes both halves through one helper.
 */
#include "server/TestKeys.h"

#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

namespace {
std::string Der(const EVP_PKEY* key, int (*write)(const EVP_PKEY*, unsigned char**)) {
  // With a null pointer the i2d function allocates the buffer itself, so it has to be freed here
  // after copying.
  unsigned char* text = nullptr;
  auto size = static_cast<size_t>(write(key, &text));
  std::string der(reinterpret_cast<char*>(text), size);
  OPENSSL_free(text);
  return der;
}
}  // namespace

TestKeys::TestKeys(unsigned bits) {
  EVP_PKEY* key = EVP_RSA_gen(bits);
  publicKey = Der(key, i2d_PUBKEY);
  privateKey = Der(key, i2d_PrivateKey);
  EVP_PKEY_free(key);
}
