/*
 * Fills one row of a room's team list from the room's players. Build binds the layout's widgets;
 * Setup may then run repeatedly, since it first clears the row and gives back its icon before it
 * fills anything. The row's index decides whose card appears: its remainder by the number of
 * players picks the player, and the quotient picks that player's card. The icon is borrowed from
 * CardIconManager and goes back through ReturnIcon.
 */
#include "multiplayer/screens/RoomTeamItem.h"

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/player/UserTeam.h"
#include "data/skills/SkillData.h"
#include "foundation/text/Locale.h"
#include "multiplayer/lobby/MPRoom.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/layout/ScreenLayout.h"

using engine::SceneObject;
using Item = RoomTeamItem;
using Dress = CV::ShortcutExtensions;

DESCRIBE(RoomTeamItem, engine::Component, {"playerNo", &Item::_playerNo}, {"nameLbl", &Item::_nameLbl},
         {"atk", &Item::_atk}, {"hp", &Item::_hp}, {"speed", &Item::_speed}, {"skill", &Item::_skill},
         {"skillDescription", &Item::_skillDescription}, {"mp", &Item::_mp},
         {"loadingIcon", &Item::_loadingIcon}, {"waitingGo", &Item::_waitingGo},
         {"iconParent", &Item::_iconParent}, {"iconDepth", &Item::_iconDepth},
         {"iconWidth", &Item::_iconWidth})

namespace {

const std::string Info = "MID_TEAM_MEMBER_INFO_", Dot = "MID_TEAM_MEMBER_LOADING_ICON_";
constexpr float FadedAlpha = 0.6f;

}  // namespace

void RoomTeamItem::Build(const ScreenLayout& layout) {
  _playerNo = layout[Info + "1P"]->uiSprite;
  _nameLbl = layout.Label(Info + "NAME");
  _nameLbl->SetMarks(false);
  _atk = layout.Label(Info + "ATK_VALUE");
  _hp = layout.Label(Info + "STAMINA_VALUE");
  _speed = layout.Label(Info + "SPEED_VALUE");
  _skill = layout.Label(Info + "SKILL_NAME");
  _skillDescription = layout.Label(Info + "TXT_SKILLDESC");
  _mp = layout.Label(Info + "MP");
  for (const auto& label : {_nameLbl, _skill}) Dress::AddOutline(label, Dress::ToColor("333333"));
  for (const char* caption : {"ATK", "STAMINA", "SPEED", "MP"})
    Dress::AddOutline(layout.Label(Info + caption), Dress::ToColor("605f5f"));

  _waitingGo = layout.Layer("MID_TEAM_MEMBER_LOADING");
  // The layer names end in L, U, R and D, and this order fixes which dot a number given to
  // LightDot means.
  for (size_t i = 0; i < Dots; ++i) _loadingIcon[i] = layout[Dot + "LURD"[i]]->uiSprite;

  const PsdUIRectInfo& place = layout.Rect("MID_TEAM_MEMBER_REF_ICON");
  _iconParent = SceneObject::Create("ICON", Object())->AddComponent<engine::Widget>();
  _iconParent->Object()->SetLocalPosition(place.GetPos(0));
  _iconDepth = place.depth;
  _iconWidth = place.width();
}

void RoomTeamItem::Setup(const MPGame::RoomPtr& room) {
  _SetupEmpty();
  const int players = room ? static_cast<int>(room->GetLobbyPlayerListWithPid().size()) : 0;
  // Further cards fill the team, but only once there is somebody to play with.
  const bool isTaken = _index < players || (players > 1 && _index < MPGame::Const::FIGHTERS);
  if (players == 0 || !isTaken) return;
  // With two players, row 2, if it is below FIGHTERS, yields player 2 % 2 = 0 and card 2 / 2 = 1,
  // the first player's second card. Rows 0 and 1 yield card 0 of each player.
  const int playerNumber = _index % players;
  if (MPGame::PlayerPtr player =
          room->GetPlayerByPid(room->GetLobbyPlayerListWithPid()[size_t(playerNumber)]))
    _Setup(*player, playerNumber, _index / players);
}

// Leaves the look of a waiting row. The _Setup methods change only what differs, so whatever they
// skip, such as "MP -" for a watcher, stays as set here.
void RoomTeamItem::_SetupEmpty() {
  for (const auto& label : {_nameLbl, _atk, _hp, _speed, _skill, _skillDescription}) label->SetText("");
  _mp->SetText("MP -");
  ReturnIcon();
  _playerNo->Object()->SetActive(false);
  _waitingGo->SetActive(true);
  _skillDescription->Object()->SetActive(false);
  _iconParent->SetAlpha(FadedAlpha);
}

void RoomTeamItem::_Setup(const MPGame::MPPlayer& player, int playerNumber, int cardNumber) {
  // Only a player's first row gets the name and full opacity; rows with further cards stay faded
  // and nameless and keep the waiting layer.
  if (cardNumber == 0) {
    _iconParent->SetAlpha(1);
    _nameLbl->SetText(player.name());
    _waitingGo->SetActive(false);
  }
  _skillDescription->Object()->SetActive(true);
  _playerNo->Object()->SetActive(true);
  _playerNo->SetSprite(Info + std::to_string(playerNumber + 1) + "P");
  _playerNo->SetNaturalSize();
  // A row from FIGHTERS on is filled only if its index is below the number of players, so its card
  // number is 0 here.
  if (_index >= MPGame::Const::FIGHTERS) {
    _skill->SetText(Common::Locale::Get("UI_D04_WATCHER"));
    _skillDescription->SetText(Common::Locale::Get("UI_D04_WATCHER_NOTE"));
  } else if (std::shared_ptr<Card> card =
                 player.team() ? player.team()->GetCardAtIndex(cardNumber) : nullptr) {
    _Setup(card);
    // Must follow _Setup(card), which may write the skill's details into the same label.
    if (cardNumber > 0) _skillDescription->SetText(Common::Locale::Get("UI_D04_STANDIN"));
  }
}

void RoomTeamItem::_Setup(const std::shared_ptr<Card>& card) {
  _atk->SetText(card->atk().ToString());
  _hp->SetText(card->hp().ToString());
  _speed->SetText(card->spd().ToString());
  if (const auto skills = card->activeSkills(); !skills.empty() && skills[0] && skills[0]->info()) {
    _skill->SetText(skills[0]->name());
    _skillDescription->SetText(skills[0]->details());
    _mp->SetText("MP " + std::to_string(skills[0]->skillMP()));
  }

  // Setup has already returned the previous icon, so overwriting the reference loses none.
  icon = CardIconManager::GetInstance()->Get();
  icon->Object()->SetParent(_iconParent->Object(), SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  if (auto hero = std::dynamic_pointer_cast<Hero>(card))
    icon->SetupHero(hero, true);
  else
    icon->SetupTutor(std::dynamic_pointer_cast<Tutor>(card));
  icon->ShowNew(false);
  icon->LetTouchesThrough();
  icon->SetIconSize(_iconWidth);
  icon->SetDepth(_iconDepth);
}

void RoomTeamItem::ReturnIcon() {
  if (icon) CardIconManager::GetInstance()->Return(std::exchange(icon, nullptr));
}

void RoomTeamItem::LightDot(int lit) {
  // The sprites share the layers' prefix: every dot shows "L" when lit and "U" otherwise. A number
  // outside 0 to 3 lights none.
  for (int i = 0; i < Dots; ++i) _loadingIcon[size_t(i)]->SetSprite(Dot + (i == lit ? "L" : "U"));
}
