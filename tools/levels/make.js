#!/usr/bin/env node
// Writes the levels of all hotels, or of those named, into their tables, with goals that are measured by playing.
//   tools/levels/make.js [--again] [--check] [--jobs=N] [HOTEL...]
//     --again: also plays the levels that haven't changed      --check: only names what it would play or write
const crypto = require('crypto');
const fs = require('fs');
const { Career } = require('./career');
const { clockFor } = require('./clock');
const { TRIES, triesOf, goalFor, roundDown } = require('./goals');
const { LOSSES, asMany, slowOnes } = require('./people');
const { build, play } = require('./player');
const { GOALS, unfold, playOf, rowOf, residentsOf, openingOf, listOf, sum } = require('./rows');
const { TableFile, show } = require('./tables');

const [isAgain, isCheck] = ['--again', '--check'].map((word) => process.argv.includes(word));
const MEASURED = `${__dirname}/measured.json`;
const codeOf = (name) => fs.readFileSync(`${__dirname}/${name}`, 'utf8').replace(/\/\/.*|\s/g, '');
const MEASURING = ['Measure.cpp', 'clock.js'].map(codeOf); // without comments
const PACES = [0.4, 0.6, 0.8]; // seconds for a tap: a level is played once at each
const BEGINNERS = { lastLevelId: 11010, paces: [0.4, 1, 1.2] }; // and these without upgrades
const LOOP = { levels: 4, rounds: 4, boosters: ['604,2', '601,2', '605,2', '602,2'], diamonds: '101,10' };
const LEEWAY = 0.125; // of a goal: by so much luck and small changes of the game move it
const MOST_OF_ALL = 0.95; // of the worst result: what the goals of a finished hotel rise to

const measured = fs.existsSync(MEASURED) ? JSON.parse(fs.readFileSync(MEASURED, 'utf8')) : {};
const complaints = [];
const worst = (level) => Math.min(...measured[level.id][level.goal]);
const goalOf = (level) => goalFor(level, measured[level.id]);

const roundOf = (levels) => Math.min(LOOP.levels, levels.length); // a short hotel comes again as a whole

// The last levels come again with the same guests, so their goals can rise only towards what these have to give.
function loopRows(levels, steepness) {
  const length = roundOf(levels);
  const spare = (level) => {
    if (!measured[level.id]) return 0;
    return Math.max(0, worst(level) * MOST_OF_ALL - goalOf(level).value);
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
      { Chapter: [Math.ceil(length / 2), length], Reward1: LOOP.boosters[round], Reward2: LOOP.diamonds },
    ];
  });
}

function store(file) {
  if (!isCheck) file.save();
  else if (!file.isSaved) complaints.push(`${file.name}: it isn't what tools/levels/make.js writes`);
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
  store(file);

  const limit = levels.length + roundOf(levels) * LOOP.rounds;
  const world = new TableFile('UserGroup/world');
  world.setCell(['MapId', id], 'StarLevel', isEvent ? 0 : levels.length);
  world.setCell(['MapId', id], 'LevelCount', levels.length);
  world.setCell(['MapId', id], 'LoopLevelCount', roundOf(levels));
  world.setCell(['MapId', id], 'LevelLimit', limit);
  store(world);
  beginAtHisPlace(id, limit);
}

// The waiter would begin a level where he ended the last one. It was measured with him at his place.
function beginAtHisPlace(hotelId, limit) {
  const file = new TableFile('CommonConfig/game');
  const hotelOf = (levelId) => Math.floor(levelId / 1000);
  const others = file.tables.global[0].ResetWaiterLevel.filter((levelId) => hotelOf(levelId) !== hotelId);
  const levels = [...others, ...listOf(limit, (index) => hotelId * 1000 + index + 1)].sort();
  const lines = [...new Set(levels.map(hotelOf))].map((id) => levels.filter((level) => hotelOf(level) === id).join(', '));
  file.replace(/(?<="ResetWaiterLevel": )\[[^\]]*\]/, () => `[\n        ${lines.join(',\n        ')}\n      ]`);
  store(file);
}

// What the tests' player is asked to play: as those who see all at once, as people, and as people who have lost often.
function requestsFor(level, bought) {
  const words = Object.entries(bought).flat();
  const [paces, upgrades] = level.id <= BEGINNERS.lastLevelId ? [BEGINNERS.paces, []] : [PACES, words];
  const people = [asMany('average', triesOf(level)), asMany('casual', TRIES)];
  const requests = [
    [level.id, paces.join(), upgrades.join()],
    [level.id, people.join(), words.join()],
    [level.id, slowOnes(3), upgrades.join(), LOSSES],
  ];
  return level.fixed ? requests.slice(0, 1) : requests;
}

// Of all here and in the tables that decides what is noted of a level.
function fingerprint(level, tables, requests) {
  const facilities = tables.upgradedata.map(({ Coins, Diamond, DeliveryTime, ...work }) => work);
  const guests = tables.guestgroup.map(({ AvatarGroup, ...nature }) => nature);
  const causes = [playOf(level), residentsOf(level), guests, facilities, tables.dynamicdifficulty, requests, MEASURING];
  return crypto.createHash('sha1').update(JSON.stringify(causes)).digest('hex').slice(0, 8);
}

function saveMeasured() {
  const showCells = (cells) => Object.entries(cells).map(([name, value]) => `"${name}": ${show(value)}`).join(', ');
  const lines = Object.entries(measured).map(([id, cells]) => `  "${id}": {${showCells(cells)}}`);
  fs.writeFileSync(MEASURED, `{\n${lines.join(',\n')}\n}\n`);
}

async function measure(level, tables, bought) {
  const requests = requestsFor(level, bought);
  const of = fingerprint(level, tables, requests);
  const known = measured[level.id]?.of === of ? measured[level.id] : null;
  if (known && !isAgain) return;
  if (isCheck) return complaints.push(`${level.id}: tools/levels/make.js hasn't played it as it is now`);
  const [paces, firstTries = [], stuck = []] = await Promise.all(requests.map((request) => play(...request)));
  const tries = triesOf(level);
  const runs = { paces, average: firstTries.slice(0, tries), casual: firstTries.slice(tries), stuck };
  if (known && stillSuits(level, known, resultsAt(known.clock, runs))) return;
  const secondsOf = mapValues(runs, (those) => those.map(({ seconds }) => seconds));
  const clock = level.fixed ? null : clockFor(secondsOf, (end) => resultsAt(end, runs));
  measured[level.id] = { of, upgrades: Object.entries(bought).flat().map(Number), ...resultsAt(clock, runs) };
  saveMeasured();
}

const mapValues = (object, change) =>
  Object.fromEntries(Object.entries(object).map(([name, value]) => [name, change(value)]));

// What those get who see all at once, and what people have reached when the clock is up; without one, the goal is set by
// hand.
function resultsAt(clock, { paces, ...people }) {
  const names = [...GOALS, 'mistakes', 'seconds', 'pay'];
  const ofPaces = Object.fromEntries(names.map((name) => [name, paces.map((run) => run[name])]));
  if (!clock) return ofPaces;
  return { ...ofPaces, clock, ...mapValues(people, (runs) => runs.map((run) => resultAt(clock, run))) };
}

function resultAt(end, { progress, broken }) {
  if (broken && broken <= end) return 0;
  let result = 0;
  for (let step = 0; step < progress.length; step += 2) if (progress[step] <= end) result = progress[step + 1];
  return result;
}

// A level that players know stays as it is, unless it no longer fits.
function stillSuits(level, known, results) {
  const goal = goalFor(level, known);
  const change = Math.abs(goalFor(level, results).value - goal.value);
  return change <= Math.max(1, goal.value * LEEWAY) && faultsOf(level, goal, results).length === 0;
}

function faultsOf(level, { value, seconds }, results) {
  const most = results[level.goal];
  const { stuck = [] } = results;
  const faults = {
    [`the player breaks its rules: ${show(results.mistakes)}`]: sum(results.mistakes) > 0,
    [`its goal is ${value}, the player gets ${show(most)}`]: value < 1 || value > Math.min(...most),
    [`${seconds} s are too few: ${show(results.seconds)}`]: seconds < Math.max(...results.seconds),
    [`its goal is ${value}, people get ${show(stuck)} after many losses`]: Math.min(...stuck) < value,
  };
  return Object.keys(faults).filter((fault) => faults[fault]);
}

function judge(level, before) {
  const faults = faultsOf(level, goalOf(level), measured[level.id]);
  if (before?.grade === 'hard' && level.grade !== 'easy') faults.push('it follows a hard level, and is not easy');
  complaints.push(...faults.map((fault) => `${level.id}: ${fault}`));
}

async function playThrough({ id, levels, isEvent }) {
  const { tables } = new TableFile(`Map${id}Config/mapconfigs`);
  const career = new Career(tables);
  for (const [index, level] of levels.entries()) {
    await measure(level, tables, isEvent ? {} : career.upgradesAt(level.id));
    if (!measured[level.id]) return; // it is only checked
    judge(level, levels[index - 1]);
    const { pay, seconds } = measured[level.id];
    career.win(level.id, Math.min(...pay), Math.min(...seconds));
  }
  if (isCheck) return;
  const minutes = Math.round(career.seconds / 60);
  console.log(`hotel ${id}: ${minutes} minutes of play pay ${career.earned}, its upgrades cost ${career.priceOfAll}`);
}

async function main(words) {
  const named = words.filter((word) => !word.startsWith('--'));
  const ids = named.length ? named : fs.readdirSync(`${__dirname}/hotels`).map((name) => parseInt(name));
  const hotels = ids.map((id) => require(`./hotels/${id}`)).map((hotel) => ({ ...hotel, levels: unfold(hotel) }));

  if (!isCheck) {
    hotels.forEach(write);
    build();
  }
  await Promise.all(hotels.map(playThrough));
  hotels.forEach(write);

  for (const complaint of complaints.sort()) console.error(complaint);
  process.exitCode = complaints.length ? 1 : 0;
}

main(process.argv.slice(2));
