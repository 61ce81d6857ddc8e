/*
 * Makes keys and certificates with OpenSSL, and opens and seals the traffic. A request is a key
 * block followed by packed text: OpenRequest decrypts the block with the server's RSA key, and
 * with the key found there Unpack decrypts and unzips the rest. SealReply goes the other way with
 * a fresh key and the client's RSA key, and puts the result in Base64. Failures of the libraries
 * throw through Check, while a damaged request comes back as nullopt.
 */
#include "core/Crypto.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <zlib.h>

#include <memory>
#include <stdexcept>

namespace services {
namespace {

// An RSA block is as long as its modulus: 64 bytes are 512 bits, which is why MakeIdentity makes
// keys of keyBlockSize * 8.
constexpr size_t keyBlockSize = 64;
// 32 bytes of AES key and 16 of start vector. PKCS #1 padding takes at least 11 bytes, so a block
// of 64 has room for 53.
constexpr size_t keySize = 48;
constexpr size_t longestText = 2 << 20;

template <auto free>
struct Free {
  template <class T>
  void operator()(T* object) const {
    free(object);
  }
};
using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, Free<EVP_PKEY_CTX_free>>;
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, Free<EVP_CIPHER_CTX_free>>;
using Certificate = std::unique_ptr<X509, Free<X509_free>>;
using Memory = std::unique_ptr<BIO, Free<BIO_free_all>>;

void Check(bool success) {
  if (!success) throw std::runtime_error("OpenSSL failed");
}

const unsigned char* Bytes(const std::string& text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

std::string Base64(const std::string& bytes) {
  // 64 bytes make 4 * 22 = 88 characters; the one more is for the null that EVP_EncodeBlock
  // appends, and resize drops it.
  std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
  return text;
}

template <class Write>
std::string Pem(Write write) {
  Memory memory(BIO_new(BIO_s_mem()));
  Check(write(memory.get()) == 1);
  char* data = nullptr;
  const long size = BIO_get_mem_data(memory.get(), &data);
  return {data, static_cast<size_t>(size)};
}
std::string Pem(const Key& key) {
  return Pem([&](BIO* out) {
    return PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  });
}
std::string Pem(const Certificate& certificate) {
  return Pem([&](BIO* out) { return PEM_write_bio_X509(out, certificate.get()); });
}

Key ReadKey(const std::string& pem) {
  Memory memory(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())));
  Key key(PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr));
  Check(key != nullptr);
  return key;
}

Certificate ReadCertificate(const std::string& pem) {
  const Memory memory(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())));
  Certificate certificate(PEM_read_bio_X509(memory.get(), nullptr, nullptr, nullptr));
  Check(certificate != nullptr);
  return certificate;
}

template <class Write>
std::string Der(const std::string& pem, Write write) {
  const Key key = ReadKey(pem);
  // The first call, without a buffer, only tells the length; the second writes and moves `end`
  // past the last byte.
  std::string der(write(key.get(), nullptr), '\0');
  unsigned char* end = Bytes(der);
  Check(write(key.get(), &end) > 0);
  return der;
}

// Without an authority the certificate names itself as issuer, and authorityKey must then be its
// own key.
Certificate Sign(const Key& key, const char* name, const Certificate* authority, const Key& authorityKey,
                 std::initializer_list<std::pair<int, const char*>> extensions) {
  Certificate certificate(X509_new());
  X509* made = certificate.get();
  X509_set_version(made, X509_VERSION_3);
  Check(BN_to_ASN1_INTEGER(
            std::unique_ptr<BIGNUM, Free<BN_free>>(BN_bin2bn(Bytes(Random(16)), 16, nullptr)).get(),
            X509_get_serialNumber(made)) != nullptr);
  // Valid from a day ago, so that a device whose clock is somewhat behind accepts it too.
  X509_gmtime_adj(X509_getm_notBefore(made), -24L * 3600);
  X509_gmtime_adj(X509_getm_notAfter(made), 50L * 365 * 24 * 3600);
  X509_set_pubkey(made, key.get());
  X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  X509* issuer = authority ? authority->get() : made;
  X509_set_issuer_name(made, X509_get_subject_name(issuer));
  X509V3_CTX context;
  // The extensions take their values from here: "hash" digests the subject's key, so that is set
  // before, and "keyid" copies the issuer's subject key identifier, which MakeAuthority therefore
  // adds.
  X509V3_set_ctx(&context, issuer, made, nullptr, nullptr, 0);
  for (const auto& [kind, value] : extensions) {
    std::unique_ptr<X509_EXTENSION, Free<X509_EXTENSION_free>> extension(
        X509V3_EXT_conf_nid(nullptr, &context, kind, value));
    Check(extension && X509_add_ext(made, extension.get(), -1) == 1);
  }
  Check(X509_sign(made, authorityKey.get(), EVP_sha256()) > 0);
  return certificate;
}

// AES-256 in CBC mode; none when the end of the text is damaged.
std::optional<std::string> Aes(const std::string& input, const std::string& key, bool encrypt) {
  CipherContext context(EVP_CIPHER_CTX_new());
  std::string output(input.size() + 16, '\0');
  int size = 0;
  int rest = 0;
  Check(EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(key) + 32, encrypt) ==
        1);
  Check(EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), static_cast<int>(input.size())) ==
        1);
  // When decrypting, this step checks the padding, and it fails too when the input isn't whole
  // blocks of 16 bytes.
  if (EVP_CipherFinal_ex(context.get(), Bytes(output) + size, &rest) != 1) return std::nullopt;
  output.resize(size + rest);
  return output;
}

std::string Zip(const std::string& text) {
  z_stream stream{};
  // 15 is the largest window, and the 16 added to it asks for a gzip header and checksum in place
  // of zlib's.
  Check(deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY) == Z_OK);
  std::string zipped(deflateBound(&stream, text.size()), '\0');
  stream.next_in = const_cast<Bytef*>(Bytes(text));
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = Bytes(zipped);
  stream.avail_out = static_cast<uInt>(zipped.size());
  const int result = deflate(&stream, Z_FINISH);
  zipped.resize(stream.total_out);
  deflateEnd(&stream);
  Check(result == Z_STREAM_END);
  return zipped;
}

std::optional<std::string> Unzip(const std::string& zipped) {
  z_stream stream{};
  Check(inflateInit2(&stream, 15 + 16) == Z_OK);
  std::string text;
  stream.next_in = const_cast<Bytef*>(Bytes(zipped));
  stream.avail_in = static_cast<uInt>(zipped.size());
  int result = Z_OK;
  // Grows by 64 KiB a round and gives up after 32 rounds, at 2 MiB, so a small input can't claim
  // any amount of memory. Input that breaks off ends the loop with an error from inflate.
  while (result == Z_OK && text.size() < longestText) {
    text.resize(text.size() + 65536);
    // Set anew in each round, because resize may have moved the text.
    stream.next_out = Bytes(text) + stream.total_out;
    stream.avail_out = static_cast<uInt>(text.size() - stream.total_out);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  text.resize(stream.total_out);
  inflateEnd(&stream);
  if (result != Z_STREAM_END) return std::nullopt;
  return text;
}

std::string Digest(const std::string& text, const EVP_MD* kind) {
  std::string digest(EVP_MD_get_size(kind), '\0');
  Check(EVP_Digest(text.data(), text.size(), Bytes(digest), nullptr, kind, nullptr) == 1);
  return digest;
}

}  // namespace

Identity MakeIdentity() {
  const Key serverKey(EVP_RSA_gen(keyBlockSize * 8));
  const Key clientKey(EVP_RSA_gen(keyBlockSize * 8));
  Check(serverKey && clientKey);
  // CertifiedFor fills the three empty texts. The authority's key ends with this call, so it signs
  // nothing more. Four random bytes give eight hexadecimal digits, of which seven are kept.
  return CertifiedFor("127.0.0.1", MakeAuthority(),
                      {"", "", "", Pem(serverKey), Pem(clientKey), Hex(Random(4)).substr(0, 7)});
}

Authority MakeAuthority() {
  const Key key(EVP_EC_gen("P-256"));
  Check(key != nullptr);
  const Certificate certificate = Sign(key, "Orlunde local authority", nullptr, key,
                                       {{NID_basic_constraints, "critical,CA:TRUE"},
                                        {NID_key_usage, "critical,keyCertSign"},
                                        {NID_subject_key_identifier, "hash"}});
  return {Pem(certificate), Pem(key)};
}

// Takes the identity by value and replaces only the three texts about the certificate: the traffic
// keys and the check text stay, so games that hold them can go on.
Identity CertifiedFor(const std::string& host, const Authority& authority, Identity identity) {
  const Key certificateKey(EVP_EC_gen("P-256"));
  Check(certificateKey != nullptr);
  // Only a numeric address fits here; with a host name the extension can't be made and Sign
  // throws.
  const std::string name = "IP:" + host;
  const Certificate issuer = ReadCertificate(authority.certificate);
  const Certificate certificate =
      Sign(certificateKey, "Orlunde local server", &issuer, ReadKey(authority.key),
           {{NID_basic_constraints, "critical,CA:FALSE"},
            {NID_authority_key_identifier, "keyid"},
            {NID_subject_alt_name, name.c_str()}});
  identity.authority = authority.certificate;
  identity.certificate = Pem(certificate);
  identity.certificateKey = Pem(certificateKey);
  return identity;
}

std::string Signature(const Identity& identity, const std::string& text) {
  const std::unique_ptr<EVP_MD_CTX, Free<EVP_MD_CTX_free>> context(EVP_MD_CTX_new());
  const Key key = ReadKey(identity.serverKey);
  // SHA-256 with PKCS #1 padding needs 11 + 19 + 32 = 62 bytes, which just fits into the 64 of
  // this key.
  std::string signature(keyBlockSize, '\0');
  size_t size = signature.size();
  Check(EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
        EVP_DigestSign(context.get(), Bytes(signature), &size, Bytes(text), text.size()) == 1);
  return Base64(signature);
}

void UseIdentity(SSL_CTX* tls, const Identity& identity) {
  // Any game knows these. Others cost the server many times as much, but hardly more whoever asks for them.
  constexpr const char* waysToAgreeOnAKey = "X25519:P-256";
  // The certificate goes first, so that a key that doesn't belong to it fails here. The context
  // keeps its own references, so the temporary objects may go.
  Check(tls && SSL_CTX_use_certificate(tls, ReadCertificate(identity.certificate).get()) == 1 &&
        SSL_CTX_use_PrivateKey(tls, ReadKey(identity.certificateKey).get()) == 1 &&
        SSL_CTX_set1_groups_list(tls, waysToAgreeOnAKey) == 1);
}

std::string PublicKeyText(const std::string& pem) {
  return Base64(Der(pem, i2d_PUBKEY));
}
std::string PrivateKeyText(const std::string& pem) {
  return Base64(Der(pem, i2d_PrivateKey));
}

std::string Random(size_t bytes) {
  std::string random(bytes, '\0');
  Check(RAND_bytes(Bytes(random), static_cast<int>(bytes)) == 1);
  return random;
}

std::string Hex(const std::string& bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string Md5(const std::string& text) {
  return Hex(Digest(text, EVP_md5()));
}
std::string Sha256(const std::string& text) {
  return Digest(text, EVP_sha256());
}

std::string HashPassword(const std::string& password, const std::string& salt, int64_t rounds) {
  std::string hash(32, '\0');
  Check(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), Bytes(salt),
                          static_cast<int>(salt.size()), static_cast<int>(rounds), EVP_sha256(), 32,
                          Bytes(hash)) == 1);
  return Hex(hash);
}

std::string Pack(const std::string& text, const std::string& key) {
  // Zipped first, because encrypted bytes hardly shrink. Encrypting pads any length, so there is a
  // result to dereference.
  return *Aes(Zip(text), key, true);
}

std::optional<std::string> Unpack(const std::string& bytes, const std::string& key) {
  const auto zipped = Aes(bytes, key, false);
  // A wrong key mostly fails at the padding; if that happens to fit, the gzip header and checksum
  // remain to catch it.
  return zipped ? Unzip(*zipped) : std::nullopt;
}

// Reads the PEM texts once. The shared pointers take over the deleter of Key, so the header needs
// no OpenSSL.
TrafficCipher::TrafficCipher(const Identity& identity)
    : _serverKey(ReadKey(identity.serverKey)), _clientKey(ReadKey(identity.clientKey)) {}

std::optional<std::string> TrafficCipher::OpenRequest(const std::string& body) const {
  if (body.size() <= keyBlockSize) return std::nullopt;
  // Each call has a context of its own, so threads share only the keys.
  const KeyContext context(EVP_PKEY_CTX_new(_serverKey.get(), nullptr));
  std::string key(keyBlockSize, '\0');
  size_t size = key.size();
  Check(EVP_PKEY_decrypt_init(context.get()) == 1 &&
        EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1);
  // `size` goes in as the room and comes back as the length found. The string itself stays 64
  // bytes long, of which Aes reads the first 48.
  if (EVP_PKEY_decrypt(context.get(), Bytes(key), &size, Bytes(body), keyBlockSize) != 1 || size != keySize) {
    return std::nullopt;
  }
  return Unpack(body.substr(keyBlockSize), key);
}

std::string TrafficCipher::SealReply(const std::string& text) const {
  const KeyContext context(EVP_PKEY_CTX_new(_clientKey.get(), nullptr));
  const std::string key = Random(keySize);
  std::string block(keyBlockSize, '\0');
  size_t size = block.size();
  Check(EVP_PKEY_encrypt_init(context.get()) == 1 &&
        EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) == 1 &&
        EVP_PKEY_encrypt(context.get(), Bytes(block), &size, Bytes(key), key.size()) == 1);
  return Base64(block + Pack(text, key));
}

}  // namespace services
