#pragma once

#include "engine/scene/SceneObject.h"
#include "frontend2/adventure/AdventurePage.h"

class WorldStoryImage;

// The page of the world tab: the open worlds on a carousel, and the doors to the rest of the game.
class WorldTop : public AdventurePage {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnLateUpdate() override;
  void Reset();  // the first open world comes to the middle
  void ShowWorldUi() { contentParent->SetActive(true); }
  void HideWorldUi() { contentParent->SetActive(false); }
  engine::Routine TransitionIn();
  engine::Routine TransitionOut();

  void Drag(engine::Vector2 by);
  void DragEnd();
  void OnClickRightArrow() { _Page(-1.25f); }
  void OnClickLeftArrow() { _Page(1.25f); }

  void OnClickEventButton();
  void OnClickCharaStoryButton();
  void OnClickItemButton();
  void OnClickMapButton();
  void OnClickGrowthButton();
  void OnClickTutorTeamButton();
  void OnClickGuildButton();

  // What the button for the characters' stories does.
  static void OpenCharaStories();

  static constexpr int32_t SlotCount = 5, Middle = 2;
  std::vector<engine::Ref<WorldStoryImage>> storyList;  // from left to right

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  static constexpr float _animationDuration = 0.5f;

  void _OnHostEntered() override;
  int32_t _WorldCount() const { return static_cast<int32_t>(_storyIds.size()); }
  bool _CanTurn() const { return !_isAnimating && _WorldCount() > 1; }
  void _Page(float amount);
  void _Turn(int32_t step);
  void _ShowWorld(int32_t slot) const;
  void _PlaceSlots();
  void _UpdateFocus();
  void _FadeSlot(int32_t slot, float to, float seconds) const;

  Thing mapIcon, mapIconList, mapRightRef, contentParent, rightArrow, leftArrow, _eventButton;

  std::vector<int32_t> _storyIds;  // of the open worlds
  int32_t _storyIndex = 0;         // of the one in the middle
  float _storyPadding = 0;
  float _dragAmount = 0;  // how far the carousel is moved to the right, in places
  float _prevPos = 0;
  engine::Vector3 _mapInitLocalPos, _mapListInitLocalPos;
  bool _isAnimating = false;
};
