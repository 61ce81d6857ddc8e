/*
 * Builds the table of scripts that try out skills in a battle: each script is a chain of parts,
 * and each part is some steps, a '>' and the state expected after them. Plain rows are written
 * out; bonuses for a second shot and the enemy's shields are put together by helpers, since they
 * repeat one pattern. For a shield, a Breaker holds the icon and the shots, and Shield weaves them
 * into a script of four parts. The parts are played in one battle, so each starts from what the
 * one before it left behind. The shot strings are made to fall just short of a condition and then
 * just meet it.
 */
#include "SkillRows.h"

#include "battle/skills/core/Element.h"

namespace {

using std::string;
using std::to_string;

// A stronger normal attack after the second shot, not after the first. What the last shot ate isn't saved.
SkillRow Combo(int id, const string& tooLittle, const string& enough, int hit) {
  // Combo(335, "eat:1111222s", "eat:11112222", 1300) gives "eat:1111222s > ; eat:11112222 >
  // skill=1000 hit0=1300". The empty side after the first '>' names no bonus, and skill=1000
  // states that a skill doesn't share in it. Both values are listed as unsaved, because the bonus
  // hangs on the last shot and would otherwise fail the comparison after the restore.
  return {id, tooLittle + " > ; " + enough + " > skill=1000 hit0=" + to_string(hit), {"hit0", "skill"}};
}

// How a shield is broken.
struct Breaker {
  // Names of the enemy's icons, joined by '+' in the order in which the expectation spells them.
  // Shield may add one more name behind them.
  string icon;
  // Written straight behind the last icon name, without a '+'. In the helpers it equals the amount
  // that breaks the shield, so the picture and the shots can't drift apart.
  int number;
  // Steps for the two shots, ready to be put before a '>'. The first may hold several steps and
  // must leave the shield standing; the second is played afterwards in the same battle and must
  // break it.
  string tooLittle, enough;
};

// Writes one step, e.g. Eat(2, '3', "1s") gives "eat:331s ". The space at the end lets two results
// be joined into two steps; a surplus space does no harm, as the script is split at whitespace.
string Eat(int count, char kind, const string& others = "") {
  // A count of 0 leaves just the others, so Eat(0, 's') is "eat: ". A negative count would turn
  // into a huge size_t and make the string constructor throw, so callers have to keep it at 0 or
  // above.
  return "eat:" + string(static_cast<size_t>(count), kind) + others + " ";
}
// Twice too little isn't enough either.
Breaker By(const string& icon, int count, char kind, const string& others) {
  // For count 3 of kind '3' with others "1s" this gives "eat:331s eat:33 " and then "eat:333 ".
  // The two weak shots hold four of the kind between them, more than the three needed, so a shield
  // that wrongly added shots up would break here. The others show that different bubbles don't
  // fill the gap. The count must be at least 1.
  return {icon, count, Eat(count - 1, kind, others) + Eat(count - 1, kind), Eat(count, kind)};
}
// For shields that want so many bubbles of one element in a single shot.
Breaker Eating(int element, int count) {
  // Indexed by the element's number, so the order has to match the Element constants. Index 0 is a
  // filler that keeps Water at 1.
  const string names[] = {"", "Water", "Fire", "Grass", "Light", "Dark"};
  // The kind is the element's digit, 3 becoming '3'. The others must not contain that digit: with
  // "1s" the weak shot for three of Water would read "eat:111s", which is already enough. Water
  // therefore takes "2s".
  return By("shieldIcon" + names[element] + "+icon" + names[element], count, static_cast<char>('0' + element),
            element == Element::Water ? "2s" : "1s");
}
// For shields that keep count from one shot to the next, the opposite of what By tries. It borrows
// only the icon from Eating, and the count must be at least 3.
Breaker AddingUp(int element, int count) {
  char kind = static_cast<char>('0' + element);
  // The weak shots come to one less than the count, and a single bubble then completes it. Water
  // with 4 gives "eat:11 eat:1s " (2 + 1 = 3) and then "eat:1 "; with 7 it gives "eat:11 eat:1111s
  // " (2 + 4 = 6) and then "eat:1 ". That last shot could break nothing unless the earlier ones
  // were remembered.
  return {Eating(element, count).icon, count, Eat(2, kind) + Eat(count - 3, kind, "s"), Eat(1, kind)};
}
// With 1 the weak shots are "eat:11 " and "eat: ", so none of the wanted kind is eaten at all;
// with 2 they are "eat:s11 eat:s " and the breaking shot is "eat:ss ".
Breaker Gimmicks(int count) {
  return By("shieldIconSpecial+iconSpecial", count, 's', "11");
}
// Counts 'n' alone: for 2 the shots are "eat:n11 eat:n " and then "eat:nn ". The two extra '1'
// bring the first shot to three bubbles, which shows that the total isn't what counts.
Breaker Large(int count) {
  return By("shieldIconSpecial+iconLarge", count, 'n', "11");
}
// For 5 the weak shots are "eat:3333s eat:3333 " and the breaking one is "eat:33333 ". The 's'
// makes five bubbles of the first shot, yet it must not pass for a fifth small one. No second icon
// is named here.
Breaker Small(int count) {
  return By("shieldIconSpecial", count, '3', "s");
}
// Here the total counts, whatever the kinds: "12sh" is four and fails, "123sh" is five and breaks
// it. The lone "eat:1" between them would make five if shots were added up.
Breaker AnyFive() {
  return {"shieldIconSpecial", 5, "eat:12sh eat:1", "eat:123sh"};
}
// Different colours count, not bubbles: "1122s" has five bubbles but two colours, and the 3 that
// follows comes in a shot of its own. "245" breaks the shield with just three bubbles, and with
// colours other than the first three.
Breaker ThreeColours() {
  return {"elementShield+elementShieldSmallIcon", 3, "eat:1122s eat:3", "eat:245"};
}
// One bounce less than needed and then exactly enough, so 3 gives "bounce:2" and "bounce:3". The
// steps have no space at the end, which is fine because Shield puts one before each '>'.
Breaker Bounces(int count) {
  return {"shieldIconSpecial+iconBound", count, "bounce:" + to_string(count - 1),
          "bounce:" + to_string(count)};
}

// Which damage the shield cuts. The order matters: the value is the index into the marks in
// Shield, and both kinds of normal must stay in front of skills for the comparison with
// normalUnmarked to hold.
enum Cuts { normal, normalUnmarked, skills, both };

// It stands, leaving so much of 1000; stays broken through a restore; and is back after the enemy's turn.
SkillRow Shield(int id, Cuts cuts, int left, const Breaker& by) {
  // One mark for each value of Cuts, in the same order. The empty ones belong to shields that show
  // no sign of what they cut.
  const string marks[] = {"+iconNormDmg", "", "+iconSpecialDmg", ""};
  // Shield(849, normal, 500, Eating(Element::Water, 3)) expects
  // "iconsE=shieldIconWater+iconWater+iconNormDmg3 hit*=500 skill=1000": normal attacks are halved
  // and a skill goes through in full. Row 969, the same with skills, expects "+iconSpecialDmg3
  // skill=500" and names no hit. With both there is no mark, and just "hit*=" is written.
  string stands = "iconsE=" + by.icon + marks[cuts] + to_string(by.number) +
                  (cuts == skills ? " skill=" : " hit*=") + to_string(left) +
                  (cuts <= normalUnmarked ? " skill=1000" : "");
  // Four parts that must stay in this order. The weak shots leave the shield standing; the right
  // one breaks it, and the empty expectation says that neither icon nor cut remains. The first
  // save therefore restores a broken shield, and only the enemy's turn after it brings the shield
  // back. The second save restores a standing one. As the script has its own saves, the trial adds
  // none at the end.
  return {id, by.tooLittle + " > " + stands + "; " + by.enough + " > ; save turnE > " + stands + "; save > " +
                  stands};
}

}  // namespace

// clang-format off
std::vector<SkillRow> SkillRows() {
  // Rows name again what they set up themselves, even where the skill leaves it alone: 101 sets
  // hp2=500 and expects hp2=500. Where a skill depends on a limit, some rows try both sides of it:
  // 432 has the bonus at hp0=399 and not at 400, 447 at mp0=100 and not at 99. An empty right
  // side, as in 207, means that nothing is to be seen. Each id needs as many rows as there are
  // lists that contain it, or the test that compares rows and lists fails.
  return {
    // Players' active skills, at their first level.
    {101, "hp1=400 hp2=500 use > hp1=700 hp2=500"},
    {102, "use > spd0=260 icons0=SPDUP3"},
    {103, "use > hpE=9640"},
    {104, "hp1=400 use turn1 > hp1=480 icons0=HEALUP2 icons1=HEALUP3 icons2=HEALUP3"},
    {105, "use > hit0=1400 icons0=ATKUP3; pass > hit0=1400 icons0=ATKUP2"},
    {106, "use > hpE=9720"},
    {107, "use > hit*=1250 icons*=ATKUP3"},
    {108, "elementE=3 use > hpE=9285"},
    {109, "use > hurt0=600 icons0=DMGREDUCE3"},
    {110, "use > bubbles=3333"},
    {111, "use > hurt*=750 icons*=DMGREDUCE3"},
    {112, "use pass > bubbles=xxxxx icons*=BUBBLEUP3 icons0=BUBBLEUP2"},
    {113, "use > line=140 icons0=LINEUP3; save pass > icons0=LINEUP2"},
    {114, "use > spd0=240 spd1=144 spd2=72 icons*=SPDUP3"},
    {115, "use > hpE=9640"},
    {116, "use > line=150 icons*=LINEUP4"},
    {117, "use > spdE=7 iconsE=SLOW3"},
    {118, "use > hurt*=900 iconsE=FEAR3"},
    {119, "use > hpE=9532"},
    {120, "use > noE=skill iconsE=SILENCE2"},
    {121, "ail1 use > no1=attack icons1=TIRED2"},
    {122, "use > bubbles=xxxxxx"},
    {123, "use > hpE=9720"},
    {124, "use pass > icons0=BUBBLEUP2; turn0 > bubbles=xxxx icons0=BUBBLEUP2"},
    {131, "use > hpE=9700"},
    {132, "use > hpE=9700"},
    {205, "hp0=500 pass save use > hp0=400 hit0=1700 icons0=ATKUP3; save > hp0=400 hit0=1700 icons0=ATKUP3"},
    {207, "use >"},
    {208, "elementE=2 use > hurt*=500 icons*=DMGREDUCE3"},
    {210, "use turnE > hpE=9500 noE=heal iconsE=BURN1"},
    {211, "use > noE=attack iconsE=TIRED1"},
    {214, "use > water=44 icons0=BUBBLEUP3"},
    {215, "use > icons0=BUBBLEUP3"},
    {217, "use turn0 > bubbles=g icons0=BUBBLEUP2"},
    {219, "use > width=150 icons0=LINEUP3"},
    {220, "element2=3 use > hit2=1400 icons2=ATKUP3"},
    {225, "use > hp*=800 hit*=1500 icons*=ATKUP3"},
    {228, "use > icons0=PROVOKE2"},
    {229, "use > mp1=30 mp2=30"},
    {234, "use > bubbles=cc"},
    {235, "use > bubbles=ss"},
    {236, "use > bubbles=n"},
    {237, "use > bubbles=h"},
    {238, "use > spd0=280 icons0=SPDUP3"},
    {239, "use > hit0=1500 icons0=ATKUP3; use > hit0=1500 hit1=1500 icons0=ATKUP3 icons1=ATKUP3"},
    {240, "hp2=300 use > hp2=300 hurt2=500 icons2=DMGREDUCE3"},
    {241, "hp0=900 use > hp0=900 hp1=750 hit1=1800 icons1=ATKUP3"},
    {242, "use >"},
    {243, "use >"},
    {244, "bubbles gather > bubbles=xxxxx"},
    {245, "use > bubbles=444555"},
    {246, "hp*=100 hpE=100 use > hp*=300 hpE=100"},
    {247, "use use > hit*=1100 icons*=ATKUP"},

    // Players' passive skills.
    {301, "> hp0=1050 max0=1050"},
    {302, "hp0=500 > hp0=500 max0=1100"},
    {303, "> hp0=1150 max0=1150"},
    {304, "> hit0=1050"},
    {305, "> hit0=1100"},
    {306, "> hit0=1150"},
    {307, "> spd0=210"},
    {308, "> spd0=220"},
    {309, "> spd0=230"},
    {321, "elementE=2 > hit0=1150"},
    {322, "elementE=3 > hit0=1150"},
    {323, "elementE=1 > hit0=1150"},
    {324, "elementE=5 > hit0=1150"},
    {325, "elementE=4 > hit0=1150"},
    {331, "elementE=3 > hurt0=800"},
    {332, "hp0=500 hit skillHit > hp0=550 hpE=8000"},
    {333, "use1 > line=125"},
    {334, "> hit0=1500"},
    Combo(335, "eat:1111222s", "eat:11112222", 1300),
    {336, ">"},
    // These raise the active skill's level when the hero is made, and nothing in a battle.
    {341, ">"},
    {342, ">"},
    {343, ">"},
    {402, "> resist0=20"},
    {409, "> mp0=50"},
    {410, "> ; fell2 > hp2=0 hit0=1300 icons0=ATKUP"},
    {411, "elementE=2 > hit0=1200"},
    {412, "mp0=50 > mp0=50 hit0=1150"},
    {414, "turn0 use1 > bubbles=xxx"},
    {415, "turn0 turn0 > ; turn0 pass > hit0=1250 icons0=ATKUP"},
    {416, "turn0 turn0 turn0 pass > spd0=250 icons0=SPDUP"},
    {417, "hp0=600 turn0 turn0 turn0 pass > hp0=750 max0=1250 icons0=HEALUP"},
    {418, "turn0 turn0 turn0 turn0 pass > hp0=1200 max0=1200 hit0=1200 spd0=240 icons0=ATKUP"},
    {419, "> hurt0=985"},
    {420, "hp0=400 > hp0=400; hp0=200 turn0 > hp0=300 icons0=HEALUP; save turn0 > hp0=400"},
    {421, "genderE=1 > hit0=1200"},
    {422, "genderE=2 > hit0=1200"},
    {429, "> width=140"},
    {430, "ailE pass > hit0=1250 noE=attack iconsE=TIRED3"},
    {432, "hp0=399 > hp0=399 hit0=1400 icons0=ATKUP; save hp0=400 > hp0=400"},
    {433, "ail0 ail1 > no0=attack no1=attack icons0=TIRED2 icons1=TIRED3"},
    {434, "turn0 > bubbles=s"},
    {435, "turn0 > bubbles=h"},
    {436, "turn0 > bubbles=c"},
    {437, "turn0 > bubbles=n"},
    {438, "use save > mp0=20; turn0 > mp0=40"},
    {439, ">"},
    {440, "> dodge0=-15"},
    {441, "> dodge0=30"},
    {442, "> line=115 preview=50"},
    {443, "> preview=100"},
    {445, "ail0 > hurt0=900 no0=attack icons0=TIRED2"},
    {446, "hp1=400 use > hp1=550"},
    {447, "mp0=99 > mp0=99; mp0=100 > mp0=100 hurt0=700 icons0=DMGREDUCE"},
    {448, "mp0=100 > mp0=100 spd0=260 icons0=SPDUP; save mp0=99 > mp0=99"},
    Combo(449, "eat:1122", "eat:111", 1250),
    Combo(450, "bounce:1", "bounce:2", 1250),
    Combo(451, "eat:1hcn", "eat:s", 1300),
    Combo(452, "eat:1scn", "eat:h", 1300),
    Combo(453, "eat:1shn", "eat:c", 1300),
    Combo(454, "eat:1shc", "eat:n", 1300),
    {455, "eat:s11 > ; eat:sn > spd0=250 icons0=SPDUP2"},
    {456, "eat:1234s > ; eat:12345 > hit0=1250 icons0=ATKUP2; pass eat:12345 > hit0=1250 icons0=ATKUP1"},
    {457, "eat:11 > ; eat:c > hurt0=800 icons0=DMGREDUCE2"},
    {458, "hp0=500 eat:1 > hp0=500; eat:s > hp0=600"},
    Combo(460, "eat:15", "eat:12", 1200),
    {461, ">"},
    {462, ">"},
    {463, "pass > ; turn0 pass > icons0=reflectShield; save ambush turnE > hp0=900 hpE=9850"},
    Combo(464, "eat:1233s", "eat:1234", 1400),
    // The turn of the touch, which ends at once, is the first of the two.
    {465, "touch > hit0=1300 icons0=ATKUP1"},
    {466, "touch > spd0=260 icons0=SPDUP1"},
    {467, "hp0=500 touch turn0 > hp0=600 icons0=HEALUP1"},
    {468, "mpE=50 hit skillHit > mpE=45 hpE=8000"},
    {469, "> hit0=1100 icons0=ATKUP"},
    {470, "hpE=3000 > hpE=3000 icons0=ATKUP; hpE=2999 > hpE=2999 hit0=1400 icons0=ATKUP"},
    {471, "touch > hurt0=700 icons0=DMGREDUCE1"},
    {472, "touch turn1 > mp0=10 icons0=BUBBLEUP1"},
    {473, "> hurt0=300 icons0=DMGREDUCE", {"hurt0"}},
    {474, "turn0 > ; turn0 > bubbles=D", {"bubbles"}},
    {475, "use > spd0=250 icons0=SPDUP2"},
    {476, "use > hit0=1250 icons0=ATKUP2"},
    {477, "use > hurt0=750 icons0=DMGREDUCE2"},
    {479, "use > hit0=1400 icons0=ATKUP0; save pass >"},
    {481, "use > spd0=260 icons0=SPDUP2"},
    {483, "use1 > ; use > hit0=1300 icons0=ATKUP2"},
    {485, "use > hurt0=700 icons0=DMGREDUCE2"},
    Combo(486, "eat:s11", "eat:sh", 1400),
    Combo(487, "eat:ss1", "eat:ssn", 1700),
    Combo(488, "eat:11111s", "eat:111222", 1200),
    {489, "hp0=500 use > hp0=600 max0=1200 hit0=1200 spd0=240 icons0=ATKUP2"},
    Combo(490, "eat:1222", "eat:1122", 1350),
    Combo(491, "eat:1113", "eat:1133", 1350),
    Combo(492, "eat:1444", "eat:1144", 1350),
    Combo(493, "eat:1115", "eat:1155", 1350),
    Combo(494, "eat:2333", "eat:2233", 1350),
    Combo(495, "eat:2224", "eat:2244", 1350),
    Combo(496, "eat:2555", "eat:2255", 1350),
    Combo(497, "eat:3334", "eat:3344", 1350),
    Combo(498, "eat:3555", "eat:3355", 1350),
    Combo(499, "eat:4445", "eat:4455", 1350),
    {500, "> hit0=1080 icons0=ATKUP"},

    // Enemies' active skills, at their first level.
    {501, "atkE=100 turnE > hp0=840"},
    {502, "atkE=100 turnE > hp0=888"},
    {503, "atkE=100 turnE > hp0=792"},
    {504, "atkE=100 turnE > hp0=840"},
    {505, "atkE=100 turnE > hp0=840"},
    {511, "hpE=5000 turnE > hpE=6200"},
    {512, "turnE > hurt*=1300 iconsE=ATKUP2; turnE > hurt*=1300 iconsE=ATKUP1"},
    {513, "turnE > hit*=700 iconsE=DMGREDUCE2"},
    {514, "turnE > spd0=140 icons0=SLOW2"},
    {515, "turnE > hit0=900 icons0=FEAR2"},
    {601, "turnE > spdE=13 iconsE=SPDUP2"},
    {605, "turnE > hpE=9000 hurt*=1600 iconsE=ATKUP2"},
    {607, "turnE >"},
    {608, "turnE > hit0=500 hit1=500 iconsE=DMGREDUCE2"},
    {610, "turnE > hp0=950 no0=heal icons0=BURN2"},
    {611, "turnE > no0=attack icons0=TIRED1"},
    {612, "turnE > no0=skill icons0=SILENCE2"},
    {614, "turnE > iconsE=BUBBLEUP2"},
    {615, "turnE > iconsE=BUBBLEUP2"},
    {616, "turnE turnE > iconsE=BUBBLEUP1"},
    {617, "turnE turnE > iconsE=BUBBLEUP1"},
    {618, "turnE > line=70 icons0=LINEDOWN2"},
    {619, "turnE > width=60 icons0=LINEDOWN2"},
    {620, "turnE > hurt*=1350 iconsE=ATKUP2"},
    {621, "turnE > spdE=12 iconsE=SPDUP3"},
    {622, "turnE > hurt*=1250 iconsE=ATKUP3"},
    {623, "turnE > hit*=750 iconsE=DMGREDUCE3"},
    {624, "hpE=5000 turnE turnE > hpE=5500 iconsE=HEALUP2"},
    {625, "turnE > hpE=8500 hurt*=1500 iconsE=ATKUP3"},
    {626, "turnE > iconsE=BUBBLEUP3"},
    {627, "turnE > line=80 icons*=LINEDOWN2"},
    {628, "hp2=300 turnE > hp2=300 icons2=PROVOKE2"},
    {629, "mp*=50 mp2=5 turnE > mp0=30 mp1=30"},
    {630, "turnE > bubbles=5555"},
    {631, "ailE turnE > noE=attack iconsE=TIRED1"},
    {632, "turnE > bubbles=xxxx"},
    {634, "turnE > banned=c iconsE=BUBBLEDOWN2"},
    {635, "turnE > banned=s iconsE=BUBBLEDOWN2"},
    {636, "turnE > banned=n iconsE=BUBBLEDOWN2"},
    {637, "turnE > banned=h iconsE=BUBBLEDOWN2"},
    {638, "turnE > spdE=14 iconsE=SPDUP2"},
    {639, "turnE > hurt*=1600 iconsE=ATKUP1"},
    {640, "turnE > hit*=400 iconsE=DMGREDUCE1"},
    {641, "turnE > hpE=7500 hurt*=1900 iconsE=ATKUP2"},
    {642, "turnE > spdE=16 iconsE=SPDUP1"},
    {643, "turnE > spdE=11.5 iconsE=SPDUP4"},
    {644, "turnE > bubbles=xxxxxxxx"},
    {645, "turnE > bubbles=1122"},
    {651, "buff1 ail2 turnE > no2=attack icons2=TIRED2"},
    {652, "fell2 turnE > hp0=1 hp1=1 hp2=0"},

    // Enemies' passive skills.
    {721, "> hpE=12000 maxE=12000"},
    {802, "> resistE=20"},
    {804, "> hurt*=1200"},
    {805, "> spdE=12"},
    {808, "elementE=2 > hit0=700 hit1=700"},
    {809, "> mpE=60"},
    {810, "fell2 > hp2=0 hurt*=1250 iconsE=ATKUP10"},
    {811, "elementE=3 > hurt0=1250 hurt1=1250"},
    {812, "mpE=50 > mpE=50 hurt*=1200"},
    {813, ">"},
    {814, "turnE > bubbles=xxx"},
    {815, "turnE turnE turnE > ; turnE > hurt*=1300 iconsE=ATKUP"},
    {816, "turnE turnE turnE turnE > spdE=13 iconsE=SPDUP"},
    {817, "hpE=5000 turnE turnE turnE turnE > hpE=6500 maxE=13000 iconsE=HEALUP"},
    {818, "turnE turnE turnE turnE turnE > hpE=12500 maxE=12500 hurt*=1250 spdE=12.5 iconsE=ATKUP"},
    {819, "pass > hit*=980 iconsE=DMGREDUCE"},
    {820, "hpE=3500 turnE > hpE=4300; turnE > hpE=4300"},
    {821, "gender0=1 gender1=2 > hurt0=1250"},
    {822, "gender0=1 gender1=2 > hurt1=1250"},
    {823, "element2=3 > hurt2=1300"},
    {830, "ail1 > hurt1=1300 no1=attack icons1=TIRED3"},
    {831, "hpE=5000 struck > hp0=900 hpE=5050"},
    {832, "hpE=3999 > hpE=3999 hurt*=1500; save hpE=4000 > hpE=4000"},
    {833, "ailE > noE=attack iconsE=TIRED2"},
    {834, ">"},
    {835, ">"},
    {836, ">"},
    {837, ">"},
    {844, "> hurt*=1500"},
    {845, "ailE > hit*=850 noE=attack iconsE=TIRED2"},
    {846, "casts hpE=5000 turnE > hpE=5500"},
    {847, "mpE=99 > mpE=99; mpE=100 > mpE=100 hit*=600 iconsE=DMGREDUCE"},
    {848, "mpE=100 > mpE=100 spdE=14 iconsE=SPDUP"},
    {861, ">"},
    {862, "slay slay > hpE=1"},
    {863, "turnE turnE > ; turnE > iconsE=reflectShield; save turn0 hit hit pass > hp0=500 hpE=8000"},
    {865, "> hurt*=1250 iconsE=ATKUP"},
    {866, "> spdE=12.5 iconsE=SPDUP"},
    {867, "hpE=5000 turnE > hpE=5300 iconsE=HEALUP"},
    {868, "mp0=50 struck > hp0=900 mp0=35"},
    {869, "> hurt*=1350"},
    {870, "hp1=299 hp2=300 > hp1=299 hp2=300 hurt1=1500 iconsE=ATKUP"},
    {871, "> hit*=800 iconsE=DMGREDUCE"},
    {872, "pass pass > mpE=20 iconsE=BUBBLEUP"},
    // The hits that are tried use up the 2500 of the turn.
    {873, "> hit2=500 skill=0 iconsE=DMGREDUCE", {"hit", "skill"}},
    {874, "turnE turnE turnE > bubbles=R hit*=500 iconsE=shieldIconSpecial+iconSpecial; save pass >"},
    {875, "casts turnE > spdE=12.5 iconsE=SPDUP2"},
    {876, "casts turnE > hurt*=1250 iconsE=ATKUP2"},
    {877, "casts turnE > hit*=750 iconsE=DMGREDUCE2"},
    {879, "casts turnE > hurt*=1400 iconsE=ATKUP1"},
    {881, "casts turnE > spdE=15 iconsE=SPDUP1"},
    {883, "casts turnE > hurt*=1500 iconsE=ATKUP1"},
    {885, "casts turnE > hit*=500 iconsE=DMGREDUCE1"},
    {889, "casts turnE > hpE=12000 maxE=12000 hurt*=1200 spdE=12 iconsE=ATKUP2"},
    {915, "turnE > ; turnE > hurt*=6500 iconsE=ATKUP"},
    {900, "> hurt*=1300 iconsE=ATKUP"},
    {901, "> hit*=500 skill=1000; ailE > noE=attack iconsE=TIRED3"},

    Shield(701, both, 500, Eating(Element::Grass, 3)),
    Shield(702, both, 500, Eating(Element::Water, 3)),
    Shield(703, both, 500, Eating(Element::Fire, 3)),
    Shield(704, both, 500, Eating(Element::Dark, 3)),
    Shield(705, both, 500, Eating(Element::Light, 3)),
    Shield(711, both, 500, Large(2)),
    Shield(712, both, 500, Bounces(3)),
    Shield(849, normal, 500, Eating(Element::Water, 3)),
    Shield(850, normal, 500, Bounces(2)),
    Shield(851, normal, 600, Gimmicks(1)),
    Shield(852, normal, 500, Gimmicks(2)),
    Shield(853, normal, 350, Gimmicks(2)),
    Shield(854, normal, 300, Gimmicks(3)),
    Shield(855, normal, 500, Large(2)),
    Shield(856, normal, 600, Small(5)),
    Shield(857, normal, 700, Gimmicks(1)),
    Shield(858, normal, 200, Gimmicks(3)),
    Shield(859, normal, 600, AnyFive()),
    Shield(860, normal, 400, Eating(Element::Fire, 4)),
    Shield(864, normalUnmarked, 500, ThreeColours()),
    Shield(886, both, 300, Gimmicks(2)),
    Shield(887, both, 300, Large(3)),
    Shield(888, both, 300, Small(7)),
    Shield(890, both, 400, AddingUp(Element::Water, 4)),
    Shield(891, both, 400, AddingUp(Element::Fire, 4)),
    Shield(892, both, 400, AddingUp(Element::Grass, 4)),
    Shield(893, both, 400, AddingUp(Element::Light, 4)),
    Shield(894, both, 400, AddingUp(Element::Dark, 4)),
    Shield(895, both, 200, AddingUp(Element::Water, 7)),
    Shield(896, both, 200, AddingUp(Element::Fire, 7)),
    Shield(897, both, 200, AddingUp(Element::Grass, 7)),
    Shield(898, both, 200, AddingUp(Element::Light, 7)),
    Shield(899, both, 200, AddingUp(Element::Dark, 7)),
    Shield(951, both, 600, Gimmicks(1)),
    Shield(952, both, 500, Gimmicks(2)),
    Shield(953, both, 350, Gimmicks(2)),
    Shield(954, both, 300, Gimmicks(3)),
    Shield(956, both, 600, Small(5)),
    Shield(957, both, 700, Gimmicks(1)),
    Shield(958, both, 200, Gimmicks(3)),
    Shield(959, both, 600, AnyFive()),
    Shield(969, skills, 500, Eating(Element::Water, 3)),
    Shield(970, skills, 500, Bounces(2)),
    Shield(971, skills, 600, Gimmicks(1)),
    Shield(972, skills, 500, Gimmicks(2)),
    Shield(973, skills, 350, Gimmicks(2)),
    Shield(974, skills, 300, Gimmicks(3)),
    Shield(975, skills, 500, Large(2)),
    Shield(976, skills, 600, Small(5)),
    Shield(977, skills, 700, Gimmicks(1)),
    Shield(978, skills, 200, Gimmicks(3)),
    Shield(979, skills, 600, AnyFive()),
  };
}
// clang-format on
