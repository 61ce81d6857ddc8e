/*
 * Reads and stores settings on the device, both the typed ones of Preference and the filter and
 * order chosen for each list. Every setter also saves, so callers need no Save of their own.
 */
#include "data/player/UserPrefs.h"

#include "foundation/numbers/NumberText.h"
#include "foundation/storage/PlayerPrefsWrapper.h"

using Store = CV::PlayerPrefsWrapper;

template <class T>
T Preference<T>::operator()() const {
  if constexpr (std::is_same_v<T, float>)
    return Store::GetFloat(_key, _standard);
  else
    return T(Store::GetInt(_key, _standard));
}
template <class T>
void Preference<T>::Set(T value) const {
  if constexpr (std::is_same_v<T, float>)
    Store::SetFloat(_key, value);
  else
    Store::SetInt(_key, value);
  Store::Save();
}
// The bodies above are visible only here, so a setting of another type needs its own line.
template class Preference<float>;
template class Preference<bool>;
template class Preference<int32_t>;

uint64_t UserPrefs::GetFilterType(const std::string& key) {
  // Kept as text so that all 64 bits survive; text that is no number gives every bit set.
  return ReadNumber<uint64_t>(Store::GetString(key + "FILTER_", "")).value_or(~uint64_t{0});
}
void UserPrefs::SetFilterType(const std::string& key, uint64_t filterType) {
  Store::SetString(key + "FILTER_", std::to_string(filterType));
  Save();
}
Game::Order UserPrefs::GetOrderType(const std::string& key) {
  return Game::Order(Store::GetInt(key + "ORDER_", int32_t(Game::Order::UNKNOWN)));
}
void UserPrefs::SetOrderType(const std::string& key, Game::Order orderType) {
  Store::SetInt(key + "ORDER_", int32_t(orderType));
  Save();
}
void UserPrefs::Save() {
  Store::Save();
}
