#pragma once

#include "engine/scene/Template.h"
#include "frontend2/SingletonDontDestory.h"

class KOVAHeader;

// Shows, hides and refreshes the header.
class HeaderManager : public SingletonDontDestory<HeaderManager> {
 public:
  static const engine::ClassInfo& Class();

  void ShowHeader();
  void HideHeader();
  void UpdateData();  // coins and diamonds

  void OnCreated() override;

  engine::Ref<KOVAHeader> header;

 private:
  std::shared_ptr<engine::Template> _template;
};
