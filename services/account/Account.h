#pragma once

#include <string>

#include "core/Api.h"

namespace services {

void CreateAccountTables(Database& database);

// The player whom the session belongs to. One that a bind only offered is taken up by a login; that ends the
// earlier ones.
Player PlayerOfSession(Database& database, const std::string& uid, const std::string& sessionId,
                       bool isLogin);
// The player of the account that `condition` names; the uid is 0 when there is none.
Player FindPlayer(Database& database, const std::string& condition, const Database::Value& value);
void SavePlayer(Database& database, const Player& player);

size_t Characters(const std::string& text);
void CheckName(const std::string& name);  // refuses empty and long ones

void BindDevice(Call& call);
void BindKey(Call& call);
void Register(Call& call);
void Login(Call& call);
void RebindKey(Call& call);
void BindTwitter(Call& call);
void RebindTwitter(Call& call);
void UnbindTwitter(Call& call);

}  // namespace services
