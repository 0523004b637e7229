/*
 * Links students to teachers by a code made from the teacher's account id, and pays both sides as
 * the students gain levels. The link is kept twice, as the teacher's id with the student and as
 * the student's id in the teacher's list, and Bind writes both. Packs are worked out from present
 * levels and the lists of what was taken; handlers check them with ToTake and then mark the claim.
 * The rank mixes the player with the server's own ones.
 */
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "requests/ReqInvitationCode.h"
#include "server/features/activities/Centre.h"
#include "server/game/Others.h"
#include "server/game/RedPoints.h"
#include "server/game/Written.h"

// Who is new may enter the code of a teacher. Both are rewarded as he grows.
namespace server {
using namespace Centre;
namespace {
constexpr int kBindLevel = 30, kGraduates = 50, kRanked = 20;
constexpr int kNoCode = 10108, kOwnCode = 10110, kHasTeacher = 10120, kTooHigh = 10121, kTooMany = 10122;
constexpr int kNotReached = 10112, kInviteTaken = 10111, kNotGraduated = 10123, kGraduationTaken = 10124;
constexpr int kMostStudents = 20, kLongestContact = 60;

const Activity mentors(
    {.id = ActivityControl::TYPE_邀请奖励, .name = "邀请奖励", .lasts = 30 * Days::kDay, .type = kCentre, .order = 6});

// 0 means that he has no teacher.
int64_t& TeacherOf(Account& me) { return me.kept.Get<int64_t>("mentor.teacher"); }
List<int64_t>& Students(Account& me) { return me.kept.Get<List<int64_t>>("mentor.students"); }
List<int>& TeacherTook(Account& me) { return me.kept.Get<List<int>>("mentor.took"); }
List<int>& StudentTook(Account& me) { return me.kept.Get<List<int>>("mentor.grew"); }
std::string& Contact(Account& me) { return me.kept.Get<std::string>("mentor.contact"); }

std::string Code(const Account& me) { return "IV" + std::to_string(me.id); }
// Gives null for a text without the prefix, for an id that is not found and for an account without
// a player, so callers have one case to refuse.
Account* OfCode(World& world, const std::string& typed) {
  const std::string code = Written::AsCode(typed);
  if (!code.starts_with("IV")) return nullptr;
  Account* who = world.Find(std::atoll(code.c_str() + 2));
  return who && who->player ? who : nullptr;
}

// Counted from the students' present levels at each call, so nothing has to be told to the teacher
// when a student reaches level 50.
int Graduates(Account& me) {
  return static_cast<int>(std::ranges::count_if(Students(me), [&](int64_t id) {
    Account* student = me.world.Find(id);
    return student && student->player && student->player->level >= kGraduates;
  }));
}
List<AwardPack> TeacherPacks(Account& me) {
  const int graduates = Graduates(me);
  return MakePacks(AwardConfig::TYPE_邀请奖励,
                   [&](int students) { return StatusOf(graduates >= students, TeacherTook(me).Contains(students)); });
}
List<AwardPack> StudentPacks(Account& me) {
  List<AwardPack> packs = MakePacks(AwardConfig::TYPE_毕业奖励, [&](int level) {
    // Without a teacher no level counts as reached. Whoever binds later gets the levels he already
    // has at once.
    return StatusOf(TeacherOf(me) && me.player->level >= level, StudentTook(me).Contains(level));
  });
  for (const Rec<AwardPack>& pack : packs) pack->extra = std::to_string(pack->id);
  return packs;
}

Rec<SuperPlayerInfo> Line(const Account& who, std::string extra) {
  auto line = New<SuperPlayerInfo>();
  line->name = who.player->name, line->level = who.player->level, line->extral = std::move(extra);
  return line;
}

// This hides Centre::Info within the namespace here, so the activity state has to be named in full
// where it is needed.
Rec<PlayerMentorInfo> Info(Account& me) {
  auto info = New<PlayerMentorInfo>();
  info->code = Code(me), info->bindLevel = kBindLevel, info->conditonLevel = info->finishLevel = kGraduates;
  if (Account* teacher = TeacherOf(me) ? me.world.Find(TeacherOf(me)) : nullptr)
    info->teacherName = teacher->player->name;
  // Comparing sizes is enough, because ToTake refuses a level that is already in the list and so
  // none stands there twice.
  info->isLeaveSchool = StudentTook(me).size() == AwardRows(AwardConfig::TYPE_毕业奖励).size();
  for (int64_t id : Students(me))
    if (Account* student = me.world.Find(id); student && student->player)
      info->superPlayerInfos.push_back(Line(*student, ""));
  return info;
}

// All refusals come before the first write, so a failed call leaves neither side half bound. A
// player can bind once, and only below level 30.
std::string Bind(Account& me, const std::string& code) {
  if (TeacherOf(me)) throw Refused{kHasTeacher, ""};
  if (me.player->level >= kBindLevel) throw Refused{kTooHigh, ""};
  Account* teacher = OfCode(me.world, code);
  if (!teacher) throw Refused{kNoCode, ""};
  if (teacher == &me) throw Refused{kOwnCode, ""};
  if (Students(*teacher).size() >= kMostStudents) throw Refused{kTooMany, ""};
  TeacherOf(me) = teacher->id;
  Students(*teacher).push_back(me.id);
  // The teacher is not the account that made the call, so the world is told of his change
  // separately.
  me.world.Changed(*teacher);
  return teacher->player->name;
}

// The server's own players teach as well.
List<SuperPlayerInfo> Rank(Account& me) {
  std::vector<std::pair<int, Account*>> teachers{{Students(me).size(), &me}};
  for (int64_t id : Others::All())
    if (const int students = Others::Pick(id, 1901, 0, 90) - 60; students > 0)
      teachers.emplace_back(students, me.world.Find(id));
  // Most students first; the negated id puts the smaller id ahead when two have the same number.
  std::ranges::sort(teachers, std::greater(), [](auto& t) { return std::pair(t.first, -t.second->id); });
  List<SuperPlayerInfo> lines;
  for (auto& [students, who] : teachers)
    if (students && lines.size() < kRanked) lines.push_back(Line(*who, std::to_string(students) + "个徒弟"));
  return lines;
}

const Feature feature(
    [](Functions& f) {
      f.On(&ReqInvitationCode::QueryMentorInfo,
           [](Account& me) { return std::tuple(TeacherPacks(me), Info(me), Graduates(me)); });
      f.On(&ReqInvitationCode::BindTeacher,
           [](Account& me, const std::string&, const std::string& code) { return Bind(me, code); });
      f.On(&ReqInvitationCode::ReceiveStudentFinishAwards, [](Account& me, int students) {
        // Refuses before the mark is set; without the mark the same number of graduates could be
        // claimed again.
        const List<Award> awards = ToTake(TeacherPacks(me), students, kNotReached, kInviteTaken);
        TeacherTook(me).push_back(students);
        return me.Give(awards);
      });
      f.On(&ReqInvitationCode::QueryFinishGraduationAwards, &StudentPacks);
      f.On(&ReqInvitationCode::GetFinishGraduationAwards, [](Account& me, int level) {
        const List<Award> awards = ToTake(StudentPacks(me), level, kNotGraduated, kGraduationTaken);
        StudentTook(me).push_back(level);
        return me.Give(awards);
      });
      f.On(&ReqInvitationCode::QueryTeacherRank, &Rank);
      f.On(&ReqInvitationCode::GetTeacherContactContent, [](Account& me) {
        Account* teacher = TeacherOf(me) ? me.world.Find(TeacherOf(me)) : nullptr;
        const std::string text = teacher ? Contact(*teacher) : "";
        return text.empty() ? std::string("师父还没有留下联系方式。") : text;
      });
      f.On(&ReqInvitationCode::GetContactContent, [](Account& me) { return Contact(me); });
      f.On(&ReqInvitationCode::SetContactContent, [](Account& me, const std::string& text) {
        // The length is measured on the text as typed, before it is cleaned. A text that is too
        // long returns false and leaves the old one in place.
        if (Texts::Length(text) > kLongestContact) return false;
        Contact(me) = WithoutMarkup(Written::Plain(text));
        return true;
      });
    },
    [](Account& me, Prepared as) {
      if (as == Prepared::New) return;
      // The comparison wants graduates while there are fewer than three students and only lower
      // levels after that, up to five. It is a single pass, so a player of a lower level who comes
      // before the third graduate is skipped for good.
      for (int64_t id : Others::All())  // three have graduated, two are on their way
        if (const int level = me.world.Find(id)->player->level;
            Students(me).size() < 5 && (level >= kGraduates) == (Students(me).size() < 3))
          Students(me).push_back(id);
      Contact(me) = "每天晚上八点在线，欢迎来问！";
    });

const RedPoints points([](Account& me, RedPointInfo& shows) {
  // Shows as long as he could still bind, by the same two conditions that Bind checks first.
  shows.hasTeacherRedPoint = !TeacherOf(me) && me.player->level < kBindLevel;
  shows.haseGraduationRedPoint = AnyToTake(StudentPacks(me));
  Centre::Info(me).canReceiveInviteAward = AnyToTake(TeacherPacks(me)) ? "1" : "0";
});
}  // namespace
}  // namespace server
