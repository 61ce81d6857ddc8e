#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// The rectangle of something, in its own units.
class IUIInfo {
 public:
  virtual ~IUIInfo() = default;
  virtual float width() const = 0;
  virtual float height() const = 0;
  virtual float top() const = 0;
  virtual float bottom() const = 0;
  virtual float left() const = 0;
  virtual float right() const = 0;
};

// The same of something that stands in the scene.
class IUIItem : public IUIInfo {
 public:
  virtual engine::Ref<engine::SceneObject> myT() const = 0;
};

// A rectangle as a value.
class RectInfo : public IUIInfo {
 public:
  RectInfo() = default;
  RectInfo(float top, float bottom, float left, float right)
      : _top(top), _bottom(bottom), _left(left), _right(right) {}
  std::string ToString() const;

  float x() const { return _left + width() / 2; }  // of its centre
  float y() const { return _bottom + height() / 2; }
  float width() const override { return _right - _left; }
  float height() const override { return _top - _bottom; }
  float top() const override { return _top; }
  float bottom() const override { return _bottom; }
  float left() const override { return _left; }
  float right() const override { return _right; }

 private:
  float _top = 0, _bottom = 0, _left = 0, _right = 0;
};

struct IUIItemUtil {
  // Around all items that are there. Without any, the top lies below the bottom, each as far away as can be.
  static RectInfo GetRectInfo(const std::vector<const IUIInfo*>& uiInfos);
};
