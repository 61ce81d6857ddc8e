#pragma once

#include "app/ApplicationControl.h"
#include "ui/icon/IconParts.h"
#include "ui/icon/IconPool.h"

class SkillInfo;
struct IngredientInfo;

// A skill's picture as a button. All skills have the same one.
class SkillIcon : public ButtonIcon {
 public:
  static const engine::ClassInfo& Class();

  void Setup(const std::shared_ptr<const SkillInfo>& /*info*/) { _icon->SetSprite("0000"); }
  void Reset();
  void SetSize(float width, float height) { _ScaleToFit(_icon, width, height); }
  void SetDepth(int depth) { _icon->SetDepth(depth); }

 private:
  void _FindParts() override;

  Sprite _icon;
};

class SkillIconManager : public LogicComponent<SkillIconManager> {
 public:
  static const engine::ClassInfo& Class();

  void Init();
  void CreateIcon();
  engine::Ref<SkillIcon> Get();  // none without the template
  void Return(engine::Ref<SkillIcon> icon) { _iconList.Put(icon); }

 private:
  IconPool<SkillIcon> _iconList;
};

// An ingredient's picture in a frame. There are eight pictures, which the ids take in turn.
class IngredientIcon : public IconBase {
 public:
  static const engine::ClassInfo& Class();

  void SetIngredientWithInfo(std::shared_ptr<const IngredientInfo> ingredient);
  const std::shared_ptr<const IngredientInfo>& GetIngredientInfo() const { return _ingredient; }
  void SetSize(engine::Vector2 frameSize, engine::Vector2 iconSize);
  void SetDepth(int iconDepth);
  void SetColor(engine::Color color);

 private:
  void _FindParts() override;

  Sprite _icon, _frame;
  std::shared_ptr<const IngredientInfo> _ingredient;
};

class IngredientIconManager : public LogicComponent<IngredientIconManager> {
 public:
  static const engine::ClassInfo& Class();

  void Init();
  engine::Ref<IngredientIcon> Get() { return _ingredientIconPool.TakeFirst(); }  // none when all are lent
  void Return(engine::Ref<IngredientIcon> icon) { _ingredientIconPool.Put(icon); }

 private:
  IconPool<IngredientIcon> _ingredientIconPool;
};

// The tab of a team, yellow for the current one.
class TeamIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetDummyText(std::string text) { _dummyTxt->SetText(std::move(text)); }
  void SetCurrentTeamColour() { _SetColour({1, 0.92156863f, 0.015686275f}); }
  void ResetTeamColour() { _SetColour(engine::Color::White); }

 private:
  void _SetColour(engine::Color colour);

  engine::Ref<engine::Label> _dummyTxt;
};

// One line of a card's bonuses.
struct LuckBonusDisplayItem : engine::Component {
  static const engine::ClassInfo& Class();
  engine::Ref<engine::Label> title, content;
};
