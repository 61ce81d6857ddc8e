-- A database as the first version of the server wrote it, with a shortened user record. The session is "old", the
-- password "secret1".
CREATE TABLE accounts (uid INTEGER PRIMARY KEY AUTOINCREMENT, device TEXT UNIQUE, keyCode TEXT UNIQUE, password TEXT,
  twitter TEXT UNIQUE, player TEXT);
CREATE TABLE sessions (id INTEGER PRIMARY KEY AUTOINCREMENT, digest TEXT UNIQUE, uid INTEGER, device TEXT,
  used INTEGER DEFAULT 0);
CREATE TABLE replies (request TEXT PRIMARY KEY, time INTEGER, reply BLOB);
INSERT INTO sessions VALUES (1, 'cba06b5736faf67e54b07b561eae94395e774c517a7d910a54369e1263ccfbd4', 1, 'first', 1);
INSERT INTO accounts VALUES (1, 'first', 'ABCDEFGHJKLMNPQR',
  '0123456789abcdef0123456789abcdef014d9231219e5223647d89517dc9416a9ab99505f9d5147d2d20e198fe78fd21', NULL, '{
  "user": {"uid": "0", "name": "a|99", "coin": "1234", "keyCode": "ABCDEFGHJKLMNPQR", "reqExp": "100",
    "announcementLink": "https://127.0.0.1:1/pages/news.html"},
  "portfolio": {"loginDays": "3", "continuousLogin": "3", "selfIntroduction": ""},
  "userData": {},
  "tutors": {"1001": {"id": "1001", "monsterId": "1001", "copies": "2", "level": "1", "created": "1699900000",
    "maxLevel": "30", "exp": "0", "skillExp": "0", "skillLevel": "1", "step": "0", "activeSkillIds": "101",
    "passiveSkillIds": "301", "hp": "525", "atk": "76", "spd": "92", "reqExp": "60", "reqCoin": "20"}},
  "heroes": {"7": {"id": "7", "monsterId": "4001", "name": "リト", "tier": "1", "coins": "0", "skillLevel": "1",
    "activeSkillIds": "131", "passiveSkillIds": "301", "created": "1699900000", "score": "0", "level": "1",
    "exp": "0", "role": "1", "expId": "1", "hp": "640", "atk": "110", "spd": "100", "reqExp": "60"}},
  "items": {"6:1": {"id": "1", "type": "6", "amount": "10"}},
  "lastDay": 19676,
  "sales": {"2": {"period": 19676, "count": 2}},
  "machines": {"3": {"remain": "55,24,9,2", "freeTime": "0", "drawCount": "1"}}
}');
INSERT INTO accounts VALUES (2, 'second', 'BBBBBBBBBBBBBBBB', NULL, NULL,
  '{"user": {"name": "モモ"}, "portfolio": {}, "userData": {}, "tutors": {}, "heroes": {}, "items": {}}');
