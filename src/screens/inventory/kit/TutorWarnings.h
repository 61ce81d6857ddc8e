#pragma once

#include <memory>
#include <string>
#include <vector>

class Tutor;

// Why the player may not want to part with these tutors: a line each for rare ones, raised ones, those with
// skill experience, those beyond their first limit and members of the teams for raising runs.
std::vector<std::string> TutorWarnings(const std::vector<std::shared_ptr<Tutor>>& tutors);
