#!/usr/bin/env node
// Writes the levels of all hotels, or of those named, into their tables, with goals that are measured by playing.
//   tools/levels/make.js [--again] [--jobs=N] [HOTEL...]     --again: also plays the levels that haven't changed
const crypto = require('crypto');
const fs = require('fs');
const { Career } = require('./career');
const { PEOPLE, LOSSES, asMany, slowOnes } = require('./people');
const { build, play } = require('./player');
const { GOALS, unfold, playOf, rowOf, residentsOf, openingOf, listOf, sum } = require('./rows');
const { TableFile, show } = require('./tables');

const MEASURED = `${__dirname}/measured.json`;
const PACES = [0.4, 0.6, 0.8]; // seconds for a tap: a level is played once at each
const BEGINNERS = { lastLevelId: 11010, paces: [0.4, 1, 1.2] }; // and without upgrades
const RULES_OF_HASTE = ['noLostGuest', 'noMissedOrder']; // one unlucky moment breaks them, so they are tried more often
const SHARES = { easy: 0.75, fair: 0.85, hard: 0.9, most: 0.95 }; // of the worst result, which make the goal
const FIRST_SHARES = { easy: 0.7, fair: 0.8, hard: 0.88, most: 0.94 }; // in the first hotel
const SPARE_TIME = 1.35;
// From the second hotel on goals go by what an average player gets in so many first tries: in the first world they may
// lose none of them in a fair level, in the last one in three of a hard one.
const TRIES = 6;
const lostTries = ({ id, grade }) => ({ easy: 0, fair: id < 30000 ? 0 : 1, hard: id < 20000 ? 1 : 2 })[grade];
const FOR_THE_SLOW = 0.95; // of their worst try after many losses
const ROOM_FOR_ALL = { easy: 0.85, fair: 0.92, hard: 0.95 }; // of the worst try, where none may be lost
const shareOf = (level, grade) => (level.id < 12000 ? FIRST_SHARES : SHARES)[grade];
const LOOP = { levels: 4, rounds: 4, boosters: ['604,2', '601,2', '605,2', '602,2'], diamonds: '101,10' };
const UNMEASURED = { value: 1, seconds: 300 };

const measured = fs.existsSync(MEASURED) ? JSON.parse(fs.readFileSync(MEASURED, 'utf8')) : {};
const complaints = [];
const worst = (level) => Math.min(...measured[level.id][level.goal]);
const roundDown = (value, step) => Math.floor(value / step) * step;

function goalOf(level) {
  if (level.fixed) return { value: level.fixed[0], seconds: level.fixed[1] };
  if (!measured[level.id]) return UNMEASURED;
  const { seconds, slowest = 0 } = measured[level.id];
  const value = shareForPeople(level) ?? worst(level) * shareOf(level, level.grade);
  return {
    value: roundDown(value, level.goal === 'coins' ? 10 : 1),
    seconds: roundDown(Math.max(Math.max(...seconds) * SPARE_TIME, slowest) + 5, 5),
  };
}

// So that an average player loses as many tries as this level is to cost, and nobody is stuck. A try that breaks a rule
// counts as nothing.
function shareForPeople(level) {
  const { average, stuck } = measured[level.id];
  const tries = average?.toSorted((one, other) => one - other) ?? [];
  const lost = lostTries(level);
  const first = tries.findIndex((result, index) => result > 0 && index >= lost);
  if (first < 0) return undefined;
  const reached = tries[first] * (lost && first === lost ? 1 : ROOM_FOR_ALL[level.grade]);
  return Math.min(reached, worst(level), FOR_THE_SLOW * Math.min(...stuck));
}

// The last levels come again with the same guests, so their goals can rise only towards what these have to give.
function loopRows(levels, steepness) {
  const spare = (level) => {
    if (!measured[level.id]) return 0;
    return Math.max(0, worst(level) * shareOf(level, 'most') - goalOf(level).value);
  };
  return listOf(LOOP.rounds, (round) => {
    const rises = GOALS.map((goal, type) => {
      const spares = levels.slice(-LOOP.levels).filter((level) => level.goal === goal).map(spare);
      const rise = spares.length ? (Math.min(...spares) * steepness * (round + 1)) / LOOP.rounds : 0;
      return [`ObjectiveValue${type}`, roundDown(rise, goal === 'coins' ? 5 : 1)];
    });
    return [
      { Id: round + 1, ...Object.fromEntries(rises) },
      { Timeout: 5 * (round + 1), RoomStayTime: [0, 0] },
      { Chapter: [2, LOOP.levels], Reward1: LOOP.boosters[round], Reward2: LOOP.diamonds },
    ];
  });
}

function write({ id, levels, isEvent }) {
  const file = new TableFile(`Map${id}Config/mapconfigs`);
  file.setTable('level', levels.map((level) => rowOf(level, goalOf(level))));
  file.setTable('specialguest', levels.flatMap(residentsOf));
  file.setTable('hoteltimeline', levels.filter((level) => level.opening).map(openingOf));
  file.setTable('levelloop', loopRows(levels, 1));
  if (file.tables.levelloopcalm) file.setTable('levelloopcalm', loopRows(levels, 0.5));
  for (const level of levels) {
    for (const facility of level.brings) file.setCell(['ItemId', facility], 'UnlockLevelId', level.id);
  }
  file.save();

  const world = new TableFile('UserGroup/world');
  world.setCell(['MapId', id], 'StarLevel', isEvent ? 0 : levels.length);
  world.setCell(['MapId', id], 'LevelCount', levels.length);
  world.setCell(['MapId', id], 'LoopLevelCount', LOOP.levels);
  world.setCell(['MapId', id], 'LevelLimit', levels.length + LOOP.levels * LOOP.rounds);
  world.save();
}

// Of all in the tables that decides how a level goes.
function fingerprint(level, tables, request) {
  const facilities = tables.upgradedata.map(({ Coins, Diamond, DeliveryTime, ...work }) => work);
  const people = [PEOPLE, TRIES, tables.dynamicdifficulty];
  const causes = [playOf(level), residentsOf(level), tables.guestgroup, facilities, request, people];
  return crypto.createHash('sha1').update(JSON.stringify(causes)).digest('hex').slice(0, 8);
}

function saveMeasured() {
  const showCells = (cells) => Object.entries(cells).map(([name, value]) => `"${name}": ${show(value)}`).join(', ');
  const lines = Object.entries(measured).map(([id, cells]) => `  "${id}": {${showCells(cells)}}`);
  fs.writeFileSync(MEASURED, `{\n${lines.join(',\n')}\n}\n`);
}

async function measure(level, tables, bought, isAgain) {
  const [paces, upgrades] = level.id <= BEGINNERS.lastLevelId ? [BEGINNERS.paces, {}] : [PACES, bought];
  const tries = level.rules.some((rule) => RULES_OF_HASTE.includes(rule)) ? 3 : 1;
  const request = [level.id, listOf(tries, () => paces).join(), Object.entries(upgrades).flat().join()];
  const of = fingerprint(level, tables, request);
  if (measured[level.id]?.of === of && !isAgain) return;
  const runs = await play(...request);
  const results = [...GOALS, 'mistakes', 'seconds', 'pay'].map((name) => [name, runs.map((run) => run[name])]);
  const people = level.id < 12000 || level.fixed ? {} : await measurePeople(level, tables, request[2]);
  measured[level.id] = {
    of, upgrades: Object.entries(upgrades).flat().map(Number), ...Object.fromEntries(results), ...people,
  };
  saveMeasured();
}

async function measurePeople({ id, goal }, { dynamicdifficulty }, upgrades) {
  const [average, stuck] = await Promise.all([
    play(id, asMany('average', TRIES), upgrades),
    play(id, slowOnes(2), upgrades, LOSSES),
  ]);
  const clean = (runs) => runs.map((run) => (run.mistakes ? 0 : run[goal]));
  const longest = (runs) => Math.max(...runs.map(({ seconds }) => seconds));
  const slowest = Math.max(longest(average), longest(stuck) / dynamicdifficulty.at(-1).TimelineAdjust);
  return { average: clean(average), stuck: clean(stuck), slowest: Math.ceil(slowest) };
}

function judge(level, before) {
  const complain = (what) => complaints.push(`${level.id}: ${what}`);
  const { value, seconds } = goalOf(level);
  const results = measured[level.id];
  if (sum(results.mistakes) > 0) complain(`the player breaks its rules: ${show(results.mistakes)}`);
  if (value < 1 || value > worst(level)) complain(`its goal is ${value}, the player gets ${show(results[level.goal])}`);
  if (seconds < Math.max(...results.seconds)) complain(`${seconds} s are too few: ${show(results.seconds)}`);
  if (results.stuck?.includes(0)) complain('somebody breaks its rules even after many losses');
  if (before?.grade === 'hard' && level.grade !== 'easy') complain('it follows a hard level, and is not easy');
}

async function playThrough({ id, levels, isEvent }, isAgain) {
  const { tables } = new TableFile(`Map${id}Config/mapconfigs`);
  const career = new Career(tables);
  for (const [index, level] of levels.entries()) {
    await measure(level, tables, isEvent ? {} : career.upgradesAt(level.id), isAgain);
    judge(level, levels[index - 1]);
    const { pay, seconds } = measured[level.id];
    career.win(level.id, Math.min(...pay), Math.min(...seconds));
  }
  const minutes = Math.round(career.seconds / 60);
  console.log(`hotel ${id}: ${minutes} minutes of play pay ${career.earned}, its upgrades cost ${career.priceOfAll}`);
}

async function main(words) {
  const named = words.filter((word) => !word.startsWith('--'));
  const ids = named.length ? named : fs.readdirSync(`${__dirname}/hotels`).map((name) => parseInt(name));
  const hotels = ids.map((id) => require(`./hotels/${id}`)).map((hotel) => ({ ...hotel, levels: unfold(hotel) }));

  hotels.forEach(write);
  build();
  await Promise.all(hotels.map((hotel) => playThrough(hotel, words.includes('--again'))));
  hotels.forEach(write);

  for (const complaint of complaints.sort()) console.error(complaint);
  process.exitCode = complaints.length ? 1 : 0;
}

main(process.argv.slice(2));
