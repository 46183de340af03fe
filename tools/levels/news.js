// What a player meets for the first time, by the level at which it opens: facilities, rules, boosters and features.
const config = (name) => require(`../../content/Configs/${name}.json`);

const BOOSTERS = { 601: 'shoes', 602: 'hourglass', 603: 'double coins', 604: 'tea', 605: 'broom' };
const LESSER = /^(Level|Revive|DailyBonusShow|FreeGiftTip|FBLogin|RateUs|LikeUs)/; // parts of others, or only a question

// Seasons take turns, so all their passes are one feature, and so are their festivals.
function nameOf({ Id, HaveBGM }) {
  if (HaveBGM) return Id.includes('_BP_') ? 'season pass' : 'festival';
  return Id.replace('OPS_EVENT_TYPE_', '').toLowerCase().replaceAll('_', ' ');
}

// With the level at which the player first finds each; some tables name the one that must be won before.
function features() {
  const module = (name, table) => config(`Module/${name}`)[table][0];
  const parts = config('Module/controlcenter').maincontrol.filter(({ Id }) => !LESSER.test(Id));
  const boosters = config('CommonConfig/game').items.filter(({ Id }) => BOOSTERS[Id]);
  return [
    ...parts.map(({ Id, UnlockParam }) => [UnlockParam?.[0], Id]),
    ...config('Module/activity').define.map((row) => [row.OpenTypeParam[0] + 1, nameOf(row)]),
    ...boosters.map(({ Id, UnlockLevel }) => [UnlockLevel, BOOSTERS[Id]]),
    [module('leaderboard', 'base').OpenTypeParam[0] + 1, 'boards'],
    [module('activemission', 'ambase').OpenTypeParam[0] + 1, 'missions'],
    [module('growth', 'base').OpenTypeParam[0] + 1, 'growth'],
    [module('sevendayscarnival', 'core').UnlockLevel, 'carnival'],
    [module('fish', 'base').UnlockLevel + 1, 'aquarium'],
    [module('customguest', 'core').UnlockLevel + 1, 'own guests'],
  ];
}

// The names of what is new at each level, when these are all that there are. A facility goes by its number.
function newsOf(levels) {
  const news = new Map(levels.map(({ id }) => [id, new Set()]));
  for (const [id, name] of features()) news.get(id)?.add(name);
  const known = new Set();
  for (const { id, brings, rules, type } of levels) {
    for (const word of [...rules, type]) {
      if (word && !known.has(word)) news.get(id).add(word);
      known.add(word);
    }
    if (brings.length) news.get(id).add(`+${brings.join('+')}`);
  }
  return news;
}

module.exports = { newsOf };
