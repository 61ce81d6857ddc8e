#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// What the bingo boards have told this player, and what they still have to. It outlasts the screen, logins
// and restarts, while the server calls a cell new until it is asked for the list.
struct BingoNews {
  static bool WasTold(int32_t cell);
  static void Tell(int32_t cell);

  // Cells that the server has called new, until they are told.
  static void OweCell(int32_t cell);
  static bool OwesCell(int32_t cell);

  // Lines that have been completed and not been announced yet.
  static void Owe(int32_t board, const std::vector<size_t>& lines);
  static bool Owes(int32_t board, size_t line);
  static void TellLine(int32_t board, size_t line);
};
