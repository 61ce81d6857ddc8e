#pragma once

#include "screens/adventure/map/AdventureMapView.h"

// A card of the map: one zone's picture, kind and times, and in hell the boss's HP. It grows and brightens
// towards the middle of the screen, where a tap enters the zone.
class AdventureMapView::AdventureItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static Thing MakePattern(const AdventureLayout& layout);  // of which each card is a copy
  // `ratio` is its scale at the distance of half the screen's height.
  void Init(engine::Ref<AdventureMapView> map, float ratio);

  void Setup(std::shared_ptr<ZoneInfo> zoneInfo, bool isTutorial);
  void UpdateItem();  // after it has moved
  void OnClick();
  void PlayUnlockAnimation();  // after it was set up while locked
  void DoHellAnimation();      // where the boss has been hurt since it was last shown

  Thing btn;  // its picture
  std::shared_ptr<ZoneInfo> info;
  std::shared_ptr<ZoneInfo> newHellInfo;  // while `info` is still what the zone was before

 private:
  using Sprite = engine::Ref<engine::SpriteWidget>;
  using Label = engine::Ref<engine::Label>;
  using Atlas = std::shared_ptr<engine::Atlas>;

  float _Distance() const;  // from the middle, in halves of the screen's height
  bool _SetupForTutorial();
  void _ShowPicture(const std::string& imageId);
  void _ShowTimes();
  void _ShowKind();
  void _ShowLock(bool isLocked);
  void _ShowBoss();
  void _ShowBossHp(double share);
  void _TintBossHp(double brightness);
  void _SetGrey(double share);

  void _Enter() const;
  void _AskWhomToSearch() const;
  engine::Routine _UnlockAnimation();
  engine::Routine _HellAnimation();

  engine::Ref<AdventureMapView> view;
  float sizeRatio = 1;
  bool canClick = true;  // else its picture stays grey
  Thing mainPanel, endPanel, hellObj;
  Sprite mainSpr, nameBG, endTimeBG, eventImg, typeImg, endImg, hellHP, hellHPBG, lockSpr;
  Label nameLbl, endTimeLbl, cdTxt, cdLbl, hellApTxt, hellHpTxt;
  Atlas normalAtlas, greyAtlas1, greyAtlas2;  // the latter of picture and badges, while it is locked
  engine::Ref<engine::RunningRoutine> _hurting;
  engine::Ref<engine::Tween> _bossTween;
};
