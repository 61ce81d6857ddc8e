#pragma once

#include "engine/widgets/Button.h"
#include "guild/GuildRecords.h"
#include "guild/screens/GuildPopup.h"
#include "ui/list/SimpleOptionItem.h"

// One request for air, on the card that the chat has for it.
class GuildAirListGasItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  void Setup(std::shared_ptr<Guild::GuildAirRequest> info);

  engine::Ref<engine::Label> txtName, txtCount, txtReq, btnTxt;
  engine::Ref<engine::Button> btnCharge;
  std::shared_ptr<Guild::GuildAirRequest> member;
};

// The open requests of the mates of all the player's guilds, those that need air most first.
class GuildAirListView : public GuildPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions&) override { _UpdateMemberList(true); }
  void OnClickButton(Thing button) override;

 private:
  engine::Ref<GuildAirListGasItem> _BuildRow();
  void _UpdateMemberList(bool toTop) const;

  engine::Ref<SimpleListPrefab> _memberListView;
  Thing _oneClickAllBtn;
};
