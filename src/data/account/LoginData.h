#pragma once

namespace Server::Json {
struct LoginJson;
}

// Gives the data of a login to everyone who holds some, in the order in which they look into each other's;
// only the player's own without `all`. A part that can't be read keeps nobody else from theirs.
// False without a readable user record: the profile then stays as it was.
bool ApplyLoginData(const Server::Json::LoginJson& reply, bool all);
