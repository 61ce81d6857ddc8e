#pragma once

#include "app/resource/DownloadListener.h"
#include "guild/friends/FacebookRequestController.h"
#include "ui/list/SimpleOptionItem.h"

class ScreenLayout;
namespace engine {
class Label;
class PictureWidget;
}  // namespace engine

// A row with both names and the picture of a friend of the social network.
class SocialFriendRow : public SimpleOptionItem, public IDownloadListener {
 public:
  static const engine::ClassInfo& Class();

  // Makes it the pattern of all rows: its object is the layout's folder of that name.
  void Build(const ScreenLayout& layout, const std::string& folder);
  float GetItemHeight() override { return static_cast<float>(height); }
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> assetResult) override;

  engine::Ref<engine::Label> fbNameLbl, gameNameLbl;
  engine::Ref<engine::PictureWidget> picTexture;
  int32_t height = 0;

 protected:
  void _Show(const FacebookRequestFriend& one);

 private:
  std::string _pictureUrl;  // a picture that arrives for an earlier friend is dropped
};
