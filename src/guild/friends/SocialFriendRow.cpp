/*
 * Shows one friend with both names and a picture that arrives later. Build shapes the pattern row
 * from the layout; _Show sets the names at once and starts a download, and OnDownloadComplete
 * fills in the picture if the row still wants it.
 */
#include "guild/friends/SocialFriendRow.h"

#include "app/resource/DownloadController.h"
#include "engine/drawing/Texture.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/PictureWidget.h"
#include "ui/PsdUITools.h"
#include "ui/layout/ScreenLayout.h"

using engine::SceneObject;

DESCRIBE(SocialFriendRow, SimpleOptionItem, {"socialName", &SocialFriendRow::fbNameLbl},
         {"gameName", &SocialFriendRow::gameNameLbl}, {"picture", &SocialFriendRow::picTexture},
         {"height", &SocialFriendRow::height})

void SocialFriendRow::Build(const ScreenLayout& layout, const std::string& folder) {
  fbNameLbl = layout.Label(folder + "_TXT_FB_NAME");
  gameNameLbl = layout.Label(folder + "_TXT_GAME_NAME");
  for (const engine::Ref<engine::Label>& label : {fbNameLbl, gameNameLbl}) label->SetMarks(false);
  height = static_cast<int32_t>(layout.Rect(folder + "_FRAME").height());

  const PsdUIRectInfo& place = layout.Rect(folder + "_REF_PIC");
  picTexture = PsdUITools::CreateUIGameObject("Picture")->AddComponent<engine::PictureWidget>();
  picTexture->Object()->SetParent(Object(), SceneObject::Keep::Local);
  picTexture->Object()->SetLocalPosition(place.GetPos(0));
  picTexture->SetSize(static_cast<int>(place.width()), static_cast<int>(place.height()));
  picTexture->SetDepth(999);

  // Makes the frame's place the row's origin: with the frame at x = 100, a child at 130 moves to
  // 30. Runs last, so that the new picture shifts too.
  const engine::Vector3 origin = layout.Place(folder + "_FRAME");
  for (SceneObject* part : Object()->Children()) part->SetLocalPosition(part->LocalPosition() - origin);
}

void SocialFriendRow::_Show(const FacebookRequestFriend& one) {
  fbNameLbl->SetText(one.facebookName);
  gameNameLbl->SetText(one.gameName);
  // The same friend keeps a loaded picture, while one that never arrived is asked for again.
  if (picTexture->GetTexture() && _pictureUrl == one.picURL) return;
  // Cleared before the download, so the former friend's picture isn't seen beside the new names.
  picTexture->SetTexture(nullptr);
  _pictureUrl = one.picURL;
  if (!_pictureUrl.empty()) DownloadController::GetInstance()->Download(_pictureUrl, this);
}

void SocialFriendRow::OnDownloadComplete(const std::string& url,
                                         std::shared_ptr<DownloadAssetResult> assetResult) {
  if (assetResult && url == _pictureUrl) picTexture->SetTexture(assetResult->TryGetAsset<engine::Texture>());
}
