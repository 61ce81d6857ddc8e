/*
 * Writes the tint and the shader values into every vertex of the mesh.
 */
#include "render2d/meshes/MMesh.h"

#include "foundation/numbers/MathLib.h"

DESCRIBE(MMesh, engine::Component)

void MeshTint::SetColor32(engine::Color32 color) {
  _color32 = color;
  // Sized by the current vertices, so the colour must be set again after their number changes.
  myMesh->colors.assign(myMesh->vertices.size(), color);
}

void MeshTint::SetAlpha(float alpha) {
  _SetAlphaByte(MathLib::ToByte(alpha * 255, true));
}

void MeshTint::_SetAlphaByte(uint8_t alpha) {
  SetColor32({_color32.r, _color32.g, _color32.b, alpha});
}

void MeshTint::_SetShaderValues(engine::Vector2 values) {
  _shaderValues = values;
  myMesh->uv[1].assign(myMesh->vertices.size(), values);
}
