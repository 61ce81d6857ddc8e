#pragma once

#include <string>

// A fresh pair of RSA keys: DER texts.
struct TestKeys {
  explicit TestKeys(unsigned bits = 512);
  std::string publicKey, privateKey;
};
