#include "frontend2/parts/SavedField.h"

#include "server/AskServer.h"

void SavedField::Bind(const engine::Ref<engine::CanvasField>& field, engine::Func<std::string> saved,
                      engine::Action<const std::string&, const engine::Action<>&> save) {
  const engine::Action<> show{field, [field, saved] { field->SetValue(saved()); }};
  field->onEnd.Add([saved, save = std::move(save), show](const std::string& typed) {
    if (typed == saved()) return;  // a touch on a button ends the typing too, and a request would swallow it
    AskServer([&](const engine::Action<>& then) { save(typed, then); }, show, show);
  });
}
