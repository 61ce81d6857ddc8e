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
  void ShowAgain();   // for whoever has hidden it and leaves: not on the way to the title or a battle
  void UpdateData();  // coins and diamonds

  void OnCreated() override;

  engine::Ref<KOVAHeader> header;

 private:
  std::shared_ptr<engine::Template> _template;
};
