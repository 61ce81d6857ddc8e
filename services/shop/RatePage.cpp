// The page that tells players how often a machine gives each card.
#include <iomanip>
#include <numeric>
#include <sstream>

#include "shop/Machines.h"

namespace services {
namespace {

// In the order of the rarities, so that one index serves both: 10 is "N" and 40 is "UR".
constexpr const char* rarityNames[] = {"N", "R", "SR", "UR"};

std::string Row(const char* cell, const std::string& name, double share) {
  std::ostringstream row;
  // The share is a fraction of 1, so 0.02 is printed as 2.000%. HTML lets the end tags of cells
  // and rows be left out.
  row << "<tr><" << cell << ">" << name << "<" << cell << ">" << std::fixed << std::setprecision(3)
      << 100 * share << "%\n";
  return row.str();
}

// From the rarest cards down.
std::string RateTables(const Call& call, const Fields& machine) {
  const std::vector<int64_t> rates = Rates(call, machine);
  // The start value 0.0 makes the sum a double.
  const double all = std::accumulate(rates.begin(), rates.end(), 0.0);
  std::string tables;
  // The index is unsigned, so it is tested before it is lowered and stops after 0.
  for (size_t i = std::size(rarities); i-- > 0;) {
    if (rates.at(i) == 0) continue;
    const double share = static_cast<double>(rates[i]) / all;
    const std::vector<const Fields*> cards = CardsOfRarity(call, rarities[i]);
    tables += "<table>\n" + Row("th", rarityNames[i], share);
    for (const Fields* card : cards) {
      // The cards of a rarity split its share evenly, as DrawCard does: 10% over 20 cards is
      // 0.500% each.
      tables += Row("td", card->Text("#name"), share / static_cast<double>(cards.size()));
    }
    tables += "</table>\n";
  }
  return tables;
}

std::string WriteRatePage(Call& call) {
  if (!call.parameters.Has("id")) return "";
  const Fields* machine = call.lists.Find("machines", "id", call.parameters.Text("id"));
  if (!machine) return "";
  std::string page = call.content.FindPage("/pages/rates.html").value().bytes;
  page = Replace(page, "@TITLE", machine->Text("title"));
  page = Replace(page, "@DESCRIPTION", machine->Text("description"));
  // Gives "hidden" for a machine without a pool and nothing for one with a pool.
  page = Replace(page, "@UNLESS_POOL", HasPool(*machine) ? "" : "hidden");
  return Replace(page, "@RATES", RateTables(call, *machine));
}

const AddFeature ratePageFeature({.name = "rate page", .pages = {{"/html/luckydraw", WriteRatePage}}});

}  // namespace
}  // namespace services
