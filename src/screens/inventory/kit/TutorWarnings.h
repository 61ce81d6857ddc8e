#pragma once

#include <memory>
#include <string>
#include <vector>

class Tutor;

enum class Parting { Feeding, Sale };

// Why the player may not want to part with these tutors: a line each for rare ones, raised ones and members
// of the teams for raising runs. Before a sale, also for those with skill experience or beyond their first
// limit.
std::vector<std::string> TutorWarnings(const std::vector<std::shared_ptr<Tutor>>& tutors, Parting parting);
