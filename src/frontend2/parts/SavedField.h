#pragma once

#include "engine/canvas/CanvasField.h"

// A field that sends its text to the server as soon as the typing ends. However that ends, it then shows what
// is saved: a refused text isn't taken for the player's name.
//
//   SavedField::Bind(CharaName, [hero] { return hero->name(); }, &Rename);
namespace SavedField {

// `save` runs its action once the reply has been applied; after a refusal it may leave that out.
void Bind(const engine::Ref<engine::CanvasField>& field, engine::Func<std::string> saved,
          engine::Action<const std::string&, const engine::Action<>&> save);

}  // namespace SavedField
