#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/view/BaseView.h"

class ScreenLayout;
struct GuildShareItemInfo;
namespace engine {
class InputField;
class Label;
}  // namespace engine

// The chat of one guild, on the guilds' home screen. The option "index" is the guild's slot.
class GuildChatView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<GuildChatView> Find();  // none unless it is among the current screens

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void BecomeFront() override;
  void OnFocusIn() override { SetupItemDatas(); }  // the list takes no cards while another screen hides it
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  const std::string& CurrentGuildId() const { return _currGuildUid; }
  void OnReceiveSocketData(std::string guildId);
  void PlayMsgSFX(const std::string& guildId) const;
  // How many mates wait for the player's air.
  void UpdateGasCountHint();
  // Shows the cards that the filters let through, and the newest of them.
  void SetupItemDatas();
  void SendChat();

 private:
  using Cards = std::vector<std::shared_ptr<GuildShareItemInfo>>;

  void _CreateChatInput(const ScreenLayout& layout);
  void _CreateList(const ScreenLayout& layout);
  Cards _FilterListData(Cards cards) const;
  void _OpenAirList();
  engine::Routine _Slide(bool in);

  int32_t _guildIndex = 0;
  std::string _currGuildUid;
  int32_t _filter = 7;  // a bit for each kind that is shown
  Cards _shownCards;
  engine::Ref<SimpleListPrefab> _simpleList;
  engine::Ref<engine::InputField> _chatInput;
  engine::Ref<engine::SceneObject> _chargeHintObj;
  engine::Ref<engine::Label> _txtChargeHintCount;
};
