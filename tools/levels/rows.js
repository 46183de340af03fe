// Turns the description of a hotel into the rows of its levels. README.md tells what a description may say.
const GOALS = ['coins', 'likes', 'smiles', 'matches'];
const RULES = { noWaste: 1, noMissedOrder: 2, noLostGuest: 3, noWrongRoom: 4, noCancel: 5 };
const TYPES = { challenge: 1, topSpeed: 2 };
const USUAL = { first: 1, stay: [20, 30], atOnce: 2, rests: [4, 8, 12], waits: [8, 12, 16], rush: 0.95, soon: 4 };
const ONCE = { goal: 'coins', rules: [], grade: 'fair', reward: '', brings: [], type: '', fixed: null, opening: '' };
const TAGS = { luggage: 'LuggageGuestTag', washing: 'WashingGuestTag', visitors: 'SpaceVisitGuestTags' };
const ARRIVALS = { bathers: 'BathGuestTimeline', skiers: 'SkiingGuestTimeline' };

const listOf = (length, entry) => Array.from({ length }, (_, index) => entry(index));
const sum = (numbers) => numbers.reduce((total, number) => total + number, 0);

// Each level with all that it takes over from those before it.
function unfold(hotel) {
  const levels = [];
  let lasting = USUAL;
  hotel.chapters.forEach((chapter, index) => {
    for (const own of chapter) {
      const { only, ...said } = own;
      lasting = { ...lasting, ...said, ...ONCE };
      const number = levels.length + 1;
      levels.push({ ...lasting, ...said, ...only, number, id: hotel.id * 1000 + number, chapter: index + 1 });
    }
  });
  levels.at(-1).isLast = true;
  return levels;
}

function weighed(column, weightColumn, weights) {
  if (!weights) return {};
  return { [column]: Object.keys(weights).map(Number), [weightColumn]: Object.values(weights) };
}

// As evenly as it goes. Those who come last order one less: else they are waited for when nothing else is left to do.
function shareOrders({ guests, orders }) {
  return listOf(guests, (guest) => Math.floor((orders + guests - 1 - guest) / guests));
}

// Single orders take turns with several at once.
function batchOrders({ orders, atOnce, rests, waits }) {
  const rhythm = [1, Math.min(2, atOnce), 1, atOnce];
  const sizes = [];
  while (sum(sizes) < orders) sizes.push(Math.min(rhythm[sizes.length % rhythm.length], orders - sum(sizes)));
  return {
    GeneratorCount: sizes,
    GeneratorCondition: sizes.map((size) => rests[size - 1]),
    GeneratorTimeLimit: sizes.map((size) => waits[size - 1]),
  };
}

const CALM = { smiles: 1.3, likes: 1.1 }; // goals that ask for care, not haste
const BRIEF = 0.5; // of a stay is left where favourite rooms count, so that these are given until late

// How much of a gap is left: guests come the closer, the harder a level is to be.
function densityOf({ density = 1, rush, grade, goal, type, rules }) {
  if (type === 'topSpeed') return 1.25;
  const isHard = grade === 'hard';
  const left = density * (isHard ? rush : { easy: 1.1, fair: 1 }[grade] * (CALM[goal] ?? 1));
  const isStrict = rules.includes('noLostGuest') || rules.includes('noMissedOrder');
  return isStrict ? Math.max(left, isHard ? 0.75 : 0.95) : left;
}

// With `party`, so many come on each other's heels, and the pause after them is the longer for it. Else the first three
// come soon, with whoever opens the level, so that nobody waits for something to do; and where favourite rooms count, the
// last three come on each other's heels.
function arrivals(level) {
  const { guests, first, soon, opening, party = 1 } = level;
  const heels = 3;
  const gap = level.gap * densityOf(level);
  const inQuarters = (seconds) => Math.round(seconds * 4) / 4;
  if (party > 1) {
    const later = inQuarters(gap * party - heels * (party - 1));
    return listOf(guests, (guest) => (guest === 0 ? first : guest % party ? heels : later));
  }
  const early = soon && soon < gap ? Array(opening ? 1 : 2).fill(soon) : [];
  const late = level.goal === 'matches' ? [heels, heels] : [];
  const others = guests - 1 - early.length - late.length;
  const between = inQuarters((gap * (guests - 1) - sum(early) - sum(late)) / others);
  return [first, ...early, ...Array(others).fill(between), ...late];
}

// A number of guests is spread evenly over all of them, or over the time in which they come; a list stands as it is.
function sideGuests(level) {
  const columns = {};
  for (const [word, column] of Object.entries(TAGS)) {
    const count = level[word];
    const reached = (guest) => Math.floor((guest * count) / level.guests + 0.5);
    const tag = (guest) => reached(guest + 1) - reached(guest);
    if (count) columns[column] = Array.isArray(count) ? count : listOf(level.guests, tag);
  }
  for (const [word, column] of Object.entries(ARRIVALS)) {
    const count = level[word];
    const gap = Math.round(((level.guests - 1) * level.gap * densityOf(level)) / count);
    if (count) columns[column] = Array.isArray(count) ? count : listOf(count, (guest) => (guest ? gap : 8));
  }
  return columns;
}

function trips({ spots, spotShare, second, vending }) {
  return {
    ...weighed('SpecialServiceArea', 'SpecialServiceWeight', spots),
    ...(spots && { SpecialServiceRatio: spotShare }),
    ...(second && { SpecialServiceTwoArea: second[0], SpecialServiceTwoRatio: second[1] }),
    ...(vending && { VendingTools: vending[0], VendingRatio: vending[1] }),
  };
}

const stayOf = ({ stay, goal }) => (goal === 'matches' ? stay.map((seconds) => Math.round(seconds * BRIEF)) : stay);

// What happens in a level, in groups of columns that belong together.
function playOf(level) {
  const ownColumns = Object.entries(level).filter(([name, value]) => /^[A-Z]/.test(name) && value !== null);
  return [
    {
      LevelType: TYPES[level.type] ?? 0,
      ObjectiveType: GOALS.indexOf(level.goal),
      FailType: level.rules.map((rule) => RULES[rule]),
    },
    { GuestCount: level.guests, GuestGroupFirst: 3, GuestTimeline: arrivals(level) },
    {
      ...weighed('GuestTypeGroup', 'GuestTypeGroupWeight', level.kinds),
      ...weighed('RoomType', 'RoomTypeWeight', level.rooms),
    },
    { RoomStayTime: stayOf(level), RoomOrderCount: shareOrders(level) },
    { ...weighed('RoomServiceItems', 'RoomServiceWeight', level.menu), RoomServiceLimit: level.atOnce },
    batchOrders(level),
    trips(level),
    { ...sideGuests(level), ...Object.fromEntries(ownColumns) },
  ];
}

function rowOf(level, { value, seconds }) {
  const [kind, ...play] = playOf(level);
  return [
    { LevelId: level.id, LevelNumber: level.number, Chapter: level.chapter, Reward: level.reward },
    { ...kind, ObjectiveValue: value, TimeOut: seconds },
    ...play,
  ];
}

// Those who stay in a zone for the whole level.
function residentsOf(level) {
  return (level.residents ?? []).map((resident) => [{ LevelId: level.id, ...resident }]);
}

// The guest who comes alone, before the clock runs, while the level's guide is still to be seen. One with a room has been
// there all the time, and calls when the guide has them call.
function openingOf(level, index) {
  const first = (weights) => Number(Object.keys(weights)[0]);
  const { room, kind = first(level.kinds), wish = first(level.menu) } = level.opening;
  return [
    { Id: index + 1, LevelId: level.id, SpawnInterval: room ? 0 : 1, GroupId: kind, IsVip: level.opening === 'vip' },
    { RoomType: first(level.rooms), RoomStayTime: 5, RoomService: [wish], RoomServiceInterval: [3] },
    { PatiencePhase: 3, ...(room && { BornType: room }) },
  ];
}

module.exports = { GOALS, unfold, playOf, rowOf, residentsOf, openingOf, listOf, sum };
