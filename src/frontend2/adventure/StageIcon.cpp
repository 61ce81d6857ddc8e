/*
 * Fills one tile of the stage selection from a stage's data and starts that stage when it is
 * tapped. Init has to come first, as the tap plays the stage it stored.
 */
#include "frontend2/adventure/StageIcon.h"

#include "app/view/ViewLogic.h"
#include "data/stages/FloorInfo.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/StageView.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "screens/adventure/StageEntry.h"
#include "server/logic/LocalPlayer.h"

using Common::Locale;

DESCRIBE(StageIcon, engine::Component, {"difficulty", &StageIcon::difficultText}, {"ap", &StageIcon::apText},
         {"title", &StageIcon::titleText}, {"picture", &StageIcon::iconImage},
         {"cleared", &StageIcon::clearIcon}, {"new", &StageIcon::newIcon}, {"story", &StageIcon::_storyMark},
         {"reward", &StageIcon::rewardIcon}, {"rewardAmount", &StageIcon::rewardNum},
         {"taken", &StageIcon::getImage}, {"OnClickButton", &StageIcon::OnClickButton})

void StageIcon::Init(std::shared_ptr<FloorInfo> stage) {
  data = std::move(stage);
  difficultText->SetText(std::to_string(data->difficulty));
  apText->SetText(Locale::Get("V_QUESTLIST_LAVEL_SHOHIAP", "{0}", data->stamina()));
  titleText->SetText(data->name);

  auto sprites = SpriteAtlassManager::Instance();
  engine::AtlasSprite picture = sprites->GetFaceDifference(ZeroPadded(data->floorIconId, 4) + "_N");
  // The name is the icon's id padded to four digits, so 12 gives "0012_N". An atlas without that
  // picture falls back to "0001_N".
  iconImage->SetSprite(picture.atlas->Find(picture.name) ? picture : sprites->GetFaceDifference("0001_N"));
  iconImage->SetNaturalSize();

  bool isCleared = LocalPlayer::Profile().gameProgress.IsCleardMainLineFloorWithZoneId(*data);
  clearIcon->SetActive(isCleared);
  getImage->SetActive(isCleared);
  newIcon->SetActive(!isCleared);
  // A stage without waves has no battle, and is marked as a story.
  _storyMark->SetActive(data->waveCount == 0);

  const std::shared_ptr<Content>& reward = data->extraReward;
  rewardIcon->Object()->SetActive(reward != nullptr);
  // Without a reward the icon stays hidden and the amount is left unwritten.
  if (!reward) return;
  rewardIcon->SetSprite(sprites->GetRewardIcon(*reward));
  rewardNum->SetText(Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", reward->amount()));
}

void StageIcon::OnClickButton() {
  // The check comes before anything is closed, so a player without room stays on the selection.
  if (!StageEntry::HasRoomForDrops()) return;
  KOVA_Manager::Instance()->ViewDelete();
  // The back action set after this holds a copy of the world's id and not the tile, so it can run
  // when the tile is gone.
  StageEntry::PlayMainLine(data);
  *ViewLogic::BackButtonAction = [worldId = data->worldID] { StageView::Reopen(worldId); };
}
