/*
 * Compares ciphers, hashes and Base64 with fixed results, and checks that what was encrypted can
 * be read again. Keys and results are written in hexadecimal, which Bytes turns into raw bytes and
 * Crypto::Hex turns back. Keys or starts of a wrong length throw, while damaged input gives
 * nothing.
 */
#include <gmock/gmock.h>

#include "engine/formats/Crypto.h"

using namespace engine;

namespace {

// Takes two digits at a time, so 0a becomes the byte 10; an odd digit at the end is dropped.
std::string Bytes(std::string_view hex) {
  std::string bytes;
  for (size_t i = 0; i + 1 < hex.size(); i += 2)
    bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return bytes;
}

TEST(Crypto, CiphersGiveTheStandardResults) {
  const std::string key = Bytes("000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f");
  const std::string start = Bytes("101112131415161718191a1b1c1d1e1f");
  // Sixteen bytes select AES-128, the full 32 AES-256.
  const std::string shortKey = key.substr(0, 16);
  EXPECT_EQ(Crypto::Hex(Crypto::EncryptAes("hello world", key, start)), "eddf7dbf09859850e23890f192a44f93");
  EXPECT_EQ(Crypto::Hex(Crypto::EncryptAes("hello world", shortKey, start)),
            "cda122e671f0f91095f426334e422b2b");
  EXPECT_EQ(Crypto::Hex(Crypto::EncryptDes("hello world", "Vw7#Kp2@", "Vw7#Kp2@")),
            "8cb2dd7e0b06fa90a93c255cdb27428a");
  // Empty and full-block texts still gain a whole block of padding, and the zero bytes must not be
  // taken for an end or for padding.
  for (const std::string& plain : {std::string(), std::string(16, 'x'), std::string(1000, '\0')}) {
    EXPECT_EQ(Crypto::DecryptAes(Crypto::EncryptAes(plain, key, start), key, start), plain);
    EXPECT_EQ(Crypto::DecryptDes(Crypto::EncryptDes(plain, "12345678", "abcdefgh"), "12345678", "abcdefgh"),
              plain);
  }
  EXPECT_THROW(Crypto::EncryptAes("", "short", start), std::invalid_argument);
  EXPECT_THROW(Crypto::EncryptDes("", "12345678", "short"), std::invalid_argument);
}

TEST(Crypto, DamagedCipherTextGivesNothing) {
  const std::string key(16, 'k'), start(16, 's');
  std::string encrypted = Crypto::EncryptAes("fifteen letters", key, start);
  EXPECT_FALSE(Crypto::DecryptAes("", key, start));
  // Fifteen bytes are left, which is no whole block.
  EXPECT_FALSE(Crypto::DecryptAes(encrypted.substr(1), key, start));
  std::string otherStart = start;
  // In CBC the start is XORed into the first plain block, so a bit flipped here flips in its last
  // byte. The two bytes before it are letters, so the padding no longer agrees.
  otherStart[15] ^= 2;  // makes the padding 3 instead of 1
  EXPECT_FALSE(Crypto::DecryptAes(encrypted, key, otherStart));
}

TEST(Crypto, RsaKeysAreMadeFromTheirNumbers) {
  // 64 bytes, a 512-bit key. PKCS #1 padding takes at least 11 of them, so 53 is the longest text
  // and 54 below fails.
  const std::string modulus = Bytes(
      "b90980ed71c66bb0808d51ce35c53df65ccba4e84912051380746f139b0e6fe0"
      "b2d633932305d8b1474cb1dd5c5abd213ba12777b57e0488a5dafdacdf4201f1");
  const std::string publicExponent = Bytes("010001");
  const std::string privateExponent = Bytes(
      "a0d44cd69554b4977634df0cd019bf9099f97b3d56fdada1d4bddf29f854e511"
      "b934c791b0dbbfb44874787271a4cc91c616f3f749b0f4097af4f58fc2717e5d");
  const std::string prime1 = Bytes("f3d34677ab437a2f8a77a9a45cb6f6d63981253547eb4690b0f4ea6ab0a10dab");
  const std::string prime2 = Bytes("c246c307ef306ec8d0f9dcb157a80fa03a5230b1211cfcd9454895a5ff413ad3");
  const std::string exponent1 = Bytes("b27335c6cdccb3f769734cf0637ef147368d038b6c5890abc3276d0daaba24c3");
  const std::string exponent2 = Bytes("56d521deadfdcbc65e010faf042acdb123e0107b5afd85d5e6ada695671d5499");
  const std::string coefficient = Bytes("905b3162ffa839a2889cad86fbfa5617fb283bbf1eaeea37d875e2db7ea5c44d");
  auto privateKey = Crypto::RsaKey::Private(
      {modulus, publicExponent, privateExponent, prime1, prime2, exponent1, exponent2, coefficient});
  auto publicKey = Crypto::RsaKey::Public(modulus, publicExponent);
  ASSERT_TRUE(privateKey && publicKey);

  const std::string block(48, 'b');
  // Made by another program.
  EXPECT_EQ(privateKey->Decrypt(Bytes("3d56ae1e07922353fab24a7e893131549cfc4abb0221d60366a3d1a3c021947e"
                                      "89b319a54e448c7b5c5d74cadefccfc2cc3001a30aea499c6c957c5115da5d36")),
            block);
  EXPECT_EQ(privateKey->Decrypt(publicKey->Encrypt(block).value()), block);
  EXPECT_FALSE(publicKey->Encrypt(std::string(54, 'b')));  // too long for the key
  EXPECT_FALSE(publicKey->Decrypt(std::string(64, 'b')));
  EXPECT_FALSE(Crypto::RsaKey::Public("", publicExponent));
  EXPECT_FALSE(Crypto::RsaKey::Private({}));
}

TEST(Crypto, Md5AndBase64) {
  EXPECT_EQ(Crypto::Hex(Crypto::Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Crypto::Hex(Crypto::Md5("泡")), "bca695fcbca4f57b3b883b81ce1f3f2d");
  // The last pair covers both signs of the alphabet: fb ff splits into 62, 63 and 60, which are +,
  // / and 8.
  const std::pair<std::string, std::string> pairs[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xfb\xff", "+/8="}};
  for (const auto& [bytes, text] : pairs) {
    EXPECT_EQ(Crypto::ToBase64(bytes), text);
    EXPECT_EQ(Crypto::FromBase64(text), bytes);
  }
  EXPECT_EQ(Crypto::FromBase64(" Zm\r\n9v "), "foo");
  // Padding must be complete, in its place and no longer than needed; Zm-v uses the URL alphabet,
  // which is refused.
  for (const char* damaged : {"Z", "Zg", "Zg=", "Zg===", "Z===", "=", "====", "Zg==Zg==", "Zm8=====", "Zm-v"})
    EXPECT_FALSE(Crypto::FromBase64(damaged)) << damaged;
}

TEST(Crypto, GuidsAreRandomAndOfTheUsualForm) {
  std::string guid = Crypto::NewGuid();
  // The 4 marks a random GUID, and the 8, 9, a or b carries the variant bits 10.
  EXPECT_THAT(guid,
              testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
  EXPECT_NE(guid, Crypto::NewGuid());
}

}  // namespace
