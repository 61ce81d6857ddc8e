#pragma once

// Every reply, for whoever reads any of them.
#include "data/account/AccountReplies.h"
#include "data/cards/CardReplies.h"
#include "data/missions/MissionReplies.h"
#include "data/player/PlayerReplies.h"
#include "data/player/PortfolioReplies.h"
#include "data/rewards/ShopReplies.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/StageReplies.h"
#include "growth/GrowthReplies.h"
#include "guild/GuildReplies.h"
#include "guild/friends/FriendReplies.h"
