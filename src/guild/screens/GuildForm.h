#pragma once

#include "engine/widgets/InputField.h"
#include "guild/GuildRecords.h"

class BaseView;
class GuildEmblemItem;
class ScreenLayout;

// What founding a guild and changing its settings have in common: its emblem, how one joins it, and its
// description, in the layers "CREATEPANEL_…". A second base of both screens.
class GuildForm {
 public:
  virtual ~GuildForm() = default;

  // For the emblem editor.
  void SetGuildEmblemMark(int32_t id, int32_t markId);
  void SetGuildEmblemText(int32_t id, const std::string& text);

 protected:
  void _BuildForm(BaseView& view, const ScreenLayout& layout);
  void _FillForm(const Guild::BaseGuild& guild);
  // The arrows, and the way to the emblem editor.
  void _OnFormButton(const BaseView& view, const std::string& name);

  const std::string& _Description() const { return _inputCreateDetail->Value(); }
  Guild::JoinType _joinType{};
  Guild::EmblemType _emblemType{};
  int32_t _emblemId = 0;
  std::string _emblemData;

 private:
  void _SetEmblem(int32_t id, Guild::EmblemType type, std::string data);
  void _SetJoinType(Guild::JoinType type);

  engine::Ref<GuildEmblemItem> _emblemItem;
  engine::Ref<engine::Label> _txtCreateCondition;
  engine::Ref<engine::InputField> _inputCreateDetail;
};
