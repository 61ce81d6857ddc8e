#pragma once

#include <memory>
#include <string>
#include <vector>

class DialogInfo;
class Tutor;

enum class Parting { Feeding, Sale };

// Why the player may not want to part with these tutors: a line each for rare ones, raised ones and members
// of the teams for raising runs. Before a sale, also for those with skill experience or beyond their first
// limit.
std::vector<std::string> TutorWarnings(const std::vector<std::shared_ptr<Tutor>>& tutors, Parting parting);

// How many of them go for good. Copies of a tutor are one card, and a spare one goes first.
std::string WhoGoes(const std::vector<std::shared_ptr<Tutor>>& tutors);
// Their icons on a line of the dialog, with a mark on those who go for good.
void ShowWhoGoes(DialogInfo& dialog, const std::vector<std::shared_ptr<Tutor>>& tutors);
