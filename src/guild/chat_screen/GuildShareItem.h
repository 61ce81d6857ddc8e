#pragma once

#include <memory>

#include "ui/list/SimpleOptionItem.h"

struct GuildShareItemInfo;
namespace engine {
class Label;
}

// A row of the chat. It shows the card that its record asks for, and keeps those that it has made.
class GuildShareItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;  // a shared `GuildShareItemInfo`

  const GuildShareItemInfo& infoData() const { return *_infoData; }
  // The sender's title, in its style.
  void SetupMemberLevelUILabel(engine::Ref<engine::Label> label) const;

 private:
  template <class Card>
  engine::Ref<Card> _ShowOnly(const char* part, float x = 0);
  void _OnShareItemButtonClick();

  std::shared_ptr<GuildShareItemInfo> _infoData;
};
