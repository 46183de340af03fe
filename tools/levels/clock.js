// How long a level lasts. Only what people have reached by then is noted, so a change here has all levels played again.
const SPARE_TIME = 1.15; // of an average player's time
const SLOW_REACH = 0.8; // at least, of what an average player does, when they have lost often

const sorted = (numbers) => [...numbers].sort((one, other) => one - other);
const median = (numbers) => sorted(numbers)[Math.floor(numbers.length / 2)];
const roundUp = (value, step) => Math.ceil(value / step) * step;

// Who sees everything at once serves everybody, at any pace; an average player does with some seconds left, and so do
// most of the slowest when they have lost often. There is more time where one of these would lag far behind.
function clockFor(secondsOf, resultsAt) {
  const isTooShort = ({ average, stuck }) =>
    Math.min(...stuck.filter((result) => result > 0)) < median(average) * SLOW_REACH;
  let clock = Math.max(...secondsOf.paces, median(secondsOf.average) * SPARE_TIME, median(secondsOf.stuck));
  clock = roundUp(clock, 5);
  while (clock < Math.max(...secondsOf.stuck) && isTooShort(resultsAt(clock))) clock += 5;
  return clock;
}

module.exports = { clockFor, median, roundUp, sorted };
