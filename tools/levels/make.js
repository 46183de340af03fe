#!/usr/bin/env node
// Writes the levels of all hotels, or of those named, into their tables, with goals that are measured by playing.
//   tools/levels/make.js [--again] [--jobs=N] [HOTEL...]     --again: also plays the levels that haven't changed
const crypto = require('crypto');
const fs = require('fs');
const { Career } = require('./career');
const { TRIES, triesOf, clockFor, goalFor, roundDown } = require('./goals');
const { PEOPLE, LOSSES, asMany, slowOnes } = require('./people');
const { build, play } = require('./player');
const { GOALS, unfold, playOf, rowOf, residentsOf, openingOf, listOf, sum } = require('./rows');
const { TableFile, show } = require('./tables');

const MEASURED = `${__dirname}/measured.json`;
const PACES = [0.4, 0.6, 0.8]; // seconds for a tap: a level is played once at each
const BEGINNERS = { lastLevelId: 11010, paces: [0.4, 1, 1.2] }; // and these without upgrades
const LOOP = { levels: 4, rounds: 4, boosters: ['604,2', '601,2', '605,2', '602,2'], diamonds: '101,10' };
const MOST_OF_ALL = 0.95; // of the worst result: what the goals of a finished hotel rise to

const measured = fs.existsSync(MEASURED) ? JSON.parse(fs.readFileSync(MEASURED, 'utf8')) : {};
const complaints = [];
const worst = (level) => Math.min(...measured[level.id][level.goal]);
const goalOf = (level) => goalFor(level, measured[level.id]);

// The last levels come again with the same guests, so their goals can rise only towards what these have to give.
function loopRows(levels, steepness) {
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

  const limit = levels.length + LOOP.levels * LOOP.rounds;
  const world = new TableFile('UserGroup/world');
  world.setCell(['MapId', id], 'StarLevel', isEvent ? 0 : levels.length);
  world.setCell(['MapId', id], 'LevelCount', levels.length);
  world.setCell(['MapId', id], 'LoopLevelCount', LOOP.levels);
  world.setCell(['MapId', id], 'LevelLimit', limit);
  world.save();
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
  file.save();
}

// Of all in the tables that decides how a level goes.
function fingerprint(level, tables, request) {
  const facilities = tables.upgradedata.map(({ Coins, Diamond, DeliveryTime, ...work }) => work);
  const people = [PEOPLE, TRIES, tables.dynamicdifficulty];
  const guests = tables.guestgroup.map(({ AvatarGroup, ...nature }) => nature);
  const causes = [playOf(level), residentsOf(level), guests, facilities, request, people];
  return crypto.createHash('sha1').update(JSON.stringify(causes)).digest('hex').slice(0, 8);
}

function saveMeasured() {
  const showCells = (cells) => Object.entries(cells).map(([name, value]) => `"${name}": ${show(value)}`).join(', ');
  const lines = Object.entries(measured).map(([id, cells]) => `  "${id}": {${showCells(cells)}}`);
  fs.writeFileSync(MEASURED, `{\n${lines.join(',\n')}\n}\n`);
}

async function measure(level, tables, bought, isAgain) {
  const words = Object.entries(bought).flat();
  const [paces, upgrades] = level.id <= BEGINNERS.lastLevelId ? [BEGINNERS.paces, []] : [PACES, words];
  const of = fingerprint(level, tables, [level.id, paces.join(), words.join()]);
  const isKnown = measured[level.id]?.of === of && (level.fixed || measured[level.id].clock);
  if (isKnown && !isAgain) return;
  const people = [asMany('average', triesOf(level)), asMany('casual', TRIES)];
  const [runs, firstTries, stuck] = await Promise.all([
    play(level.id, paces.join(), upgrades.join()),
    level.fixed ? [] : play(level.id, people.join(), words.join()),
    level.fixed ? [] : play(level.id, slowOnes(3), upgrades.join(), LOSSES),
  ]);
  const results = [...GOALS, 'mistakes', 'seconds', 'pay'];
  const ofPaces = results.map((name) => [name, runs.map((run) => run[name])]);
  measured[level.id] = { of, upgrades: words.map(Number), ...Object.fromEntries(ofPaces) };
  if (!level.fixed) Object.assign(measured[level.id], peopleOf(level, firstTries, stuck));
  saveMeasured();
}

// What people have reached when the clock is up.
function peopleOf(level, firstTries, stuck) {
  const [average, casual] = [firstTries.slice(0, triesOf(level)), firstTries.slice(triesOf(level))];
  const secondsOf = (runs) => runs.map(({ seconds }) => seconds);
  const resultsAt = (end) => {
    const resultsOf = (runs) => runs.map((run) => resultAt(end, run));
    return { ...measured[level.id], average: resultsOf(average), casual: resultsOf(casual), stuck: resultsOf(stuck) };
  };
  const seconds = { paces: measured[level.id].seconds, average: secondsOf(average), slow: secondsOf(stuck) };
  const clock = clockFor(level, seconds, resultsAt);
  return { clock, ...resultsAt(clock) };
}

function resultAt(end, { progress, broken }) {
  if (broken && broken <= end) return 0;
  let result = 0;
  for (let step = 0; step < progress.length; step += 2) if (progress[step] <= end) result = progress[step + 1];
  return result;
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
