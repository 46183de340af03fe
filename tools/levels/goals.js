// Sets goals and times by what people reached (measured.json).

const TRIES = 6; // that an average and a casual player have
const LOST_BY_AVERAGE = [1, 1, 2, 2, 2]; // in hard levels, by world; but for these, and in the first hotel, none
const LOST_BY_CASUAL = { easy: 1, fair: 2, hard: TRIES };
const FIRST_LOST_BY_CASUAL = { easy: 1, fair: 2, hard: 4 };
const MOST_REACHED = { easy: 1.3, fair: 1.2, hard: 1.2 }; // of the goal, by an average player
const FIRST_MOST_REACHED = 1.35; // in the first hotel
const FOR_ALL = 0.97; // of the worst try, where none may be lost
const FOR_THE_SLOW = { coins: 0.95, likes: 0.92, smiles: 0.9, matches: 0.85 }; // of their worst try after many losses
const SPARE_TIME = 1.2;

const sorted = (numbers) => numbers.toSorted((one, other) => one - other);
const median = (numbers) => sorted(numbers)[Math.floor(numbers.length / 2)];
const roundDown = (value, step) => Math.floor(value / step) * step;

// A try that breaks a rule counts as nothing.
function valueFor({ id, grade, goal, rules }, results) {
  const isFirstHotel = id < 12000;
  const lost = grade === 'hard' && !isFirstHotel ? LOST_BY_AVERAGE[Math.floor(id / 10000) - 1] : 0;
  const tries = sorted(results.average).filter((result) => result > 0);
  if (!tries.length) return 0;
  const lostByGoal = Math.max(lost - (TRIES - tries.length), 0);
  const forAverage = tries[lostByGoal] * (lostByGoal ? 1 : FOR_ALL);
  const lostByCasual = (isFirstHotel ? FIRST_LOST_BY_CASUAL : LOST_BY_CASUAL)[grade];
  const isHardByRule = grade === 'hard' && rules.some((rule) => ['noLostGuest', 'noMissedOrder'].includes(rule));
  const forCasual = isHardByRule ? 0 : (sorted(results.casual)[lostByCasual] ?? forAverage);
  const forTension = median(tries) / (isFirstHotel ? FIRST_MOST_REACHED : MOST_REACHED[grade]);
  const forSlow = FOR_THE_SLOW[goal] * Math.min(...results.stuck.filter((result) => result > 0));
  return Math.min(Math.max(forCasual, forTension), forAverage, forSlow, ...results[goal]);
}

function goalFor(level, results) {
  if (level.fixed) return { value: level.fixed[0], seconds: level.fixed[1] };
  if (!results?.casual) return { value: 1, seconds: 300 };
  return {
    value: roundDown(valueFor(level, results), level.goal === 'coins' ? 10 : 1),
    seconds: roundDown(Math.max(Math.max(...results.seconds) * SPARE_TIME, results.slowest) + 5, 5),
  };
}

module.exports = { TRIES, goalFor, roundDown };
