#pragma once

namespace engine {

// Among panels and meshes, a canvas stands at this plus its own sorting order. A panel with a higher one lies
// above it, and keeps its touches from it.
constexpr int LowestCanvasOrder = 100'000;

}  // namespace engine
