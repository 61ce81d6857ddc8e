/*
 * Checks how requests and replies are packed, encrypted and opened again, with fresh 512-bit keys
 * for each test. The fixture gives the server's public and the client's private key to the
 * settings, so RSA::Encrypt and RSA::Decrypt act as the client while the tests hold the opposite
 * halves and play the server. The settings and the selected key are global state, set before each
 * test and reset after it.
 */
#include <gmock/gmock.h>

#include "engine/formats/Compression.h"
#include "engine/objects/Global.h"
#include "engine/platform/Settings.h"
#include "server/RSA.h"
#include "server/TestKeys.h"

using namespace engine;

namespace {

class RSATest : public testing::Test {
 protected:
  RSATest() {
    Setting::ReadArgument("--rsa-server-public-key-512=" + Crypto::ToBase64(server.publicKey));
    Setting::ReadArgument("--rsa-client-private-key-512=" + Crypto::ToBase64(client.privateKey));
    RSA::selectedKey() = 1;
  }
  ~RSATest() override { ResetGlobals(); }

  // What the server sends: the key block, then the packed text.
  std::string Reply(const std::string& text, const std::string& behindKey = "") {
    // 32 bytes of key and 16 of start value make a block of 48; behindKey makes it longer.
    const std::string key(32, 'k'), start(16, 's');
    return RSA::DecodeRSAPublicKey(client.publicKey)->Encrypt(key + start + behindKey).value() +
           Crypto::EncryptAes(Compression::Gzip(text), key, start);
  }

  const TestKeys server, client;
};

TEST_F(RSATest, ARequestIsItsKeyBlockAndThePackedText) {
  const std::string text = R"({"uid":"7","name":"泡"})", request = RSA::Encrypt(text);
  // A 512-bit key yields a block of 64 bytes, so the packed text begins at offset 64.
  std::string opened = RSA::DecodeRSAPrivateKey(server.privateKey)->Decrypt(request.substr(0, 64)).value();
  ASSERT_EQ(opened.size(), 48u);
  std::string packed =
      Crypto::DecryptAes(request.substr(64), opened.substr(0, 32), opened.substr(32)).value();
  EXPECT_EQ(Compression::Gunzip(packed), text);
  EXPECT_NE(RSA::Encrypt(text).substr(64), request.substr(64)) << "the key has to be fresh each time";
}

TEST_F(RSATest, ReadsRepliesAndRefusesDamagedOnes) {
  const std::string reply = Reply("{}");
  EXPECT_EQ(RSA::Decrypt(reply), "{}");
  EXPECT_THROW(RSA::Decrypt(""), std::runtime_error);
  EXPECT_THROW(RSA::Decrypt(Reply("{}", "!")), std::runtime_error) << "a key of another length";
  // Covers each proper prefix, the empty one included, and one flipped bit in each byte of both
  // parts.
  for (size_t i = 0; i < reply.size(); ++i) {
    EXPECT_THROW(RSA::Decrypt(reply.substr(0, i)), std::runtime_error) << "cut at " << i;
    std::string damaged = reply;
    damaged[i] ^= 1;
    EXPECT_THROW(RSA::Decrypt(damaged), std::runtime_error) << "changed at " << i;
  }
}

TEST_F(RSATest, TheFirstUseDecidesWhichKeysCount) {
  RSA::selectedKey() = 2;
  EXPECT_THROW(RSA::Encrypt("{}"), std::runtime_error) << "there are no long keys";
  RSA::selectedKey() = 1;
  // This call settles the keys: selecting 2 afterwards no longer throws.
  RSA::Encrypt("{}");
  RSA::selectedKey() = 2;
  // 64 bytes of key block plus whole AES blocks of 16.
  EXPECT_EQ(RSA::Encrypt("{}").size() % 16, 0u);
}

TEST_F(RSATest, ReadsKeysOfBothLengthsAndNothingElse) {
  const TestKeys longer(1024);
  EXPECT_TRUE(RSA::DecodeRSAPublicKey(longer.publicKey));
  EXPECT_TRUE(RSA::DecodeRSAPrivateKey(longer.privateKey));
  EXPECT_EQ(server.publicKey.size(), 94u);
  std::string otherVersion = server.privateKey;
  // 02 01 00 is the DER integer 0, the key's version; its value byte becomes 1.
  otherVersion[otherVersion.find(std::string("\x02\x01\x00", 3)) + 2] = 1;
  EXPECT_FALSE(RSA::DecodeRSAPrivateKey(otherVersion));
  EXPECT_FALSE(RSA::DecodeRSAPrivateKey(server.publicKey));
  for (size_t i = 0; i < server.publicKey.size(); ++i) {
    // A cut private key only has to be read without harm; its result is not checked.
    RSA::DecodeRSAPrivateKey(server.privateKey.substr(0, i));
    EXPECT_FALSE(RSA::DecodeRSAPublicKey(server.publicKey.substr(0, i))) << i;
  }
}

}  // namespace
