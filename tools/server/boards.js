// The answers to leaderboard requests, by the rules of the built-in server (src/net/server/BoardAnswers.cpp).
'use strict';
const crypto = require('crypto');
const fs = require('fs');

const day = 24 * 60 * 60 * 1000;
const growthWithoutEnd = 90 * day;
const firstRivalId = 900001;

module.exports = function boardAnswers(state, file) {
    const content = JSON.parse(fs.readFileSync(file, 'utf8'));
    const joined = new Map();  // the player's entries, by the type of their board

    function roundOf(type) {
        const {Days = 0, RewardDays = 0, FirstDay} = content.Boards[type] || {};
        const length = (Days + RewardDays) * day;
        let number = 1, start = joined.has(type) ? joined.get(type).time : state.now;
        if (length && FirstDay !== undefined) {
            number = Math.floor(Math.max(start - FirstDay * day, 0) / length) + 1;
            start = FirstDay * day + (number - 1) * length;
        }
        const scoringEnd = length && start + Days * day, end = length && start + length;
        const isScoring = !end || state.now < scoringEnd;
        const latest = isScoring ? Math.max(state.now, start) : scoringEnd;
        const age = Math.min(1, (latest - start) / (end ? scoringEnd - start : growthWithoutEnd));
        return {number, start, scoringEnd, end, isScoring, latest, age};
    }

    function keepScore(data) {
        const type = data.leaderboardType;
        if (!roundOf(type).isScoring) return;
        if (!joined.has(type)) joined.set(type, {time: state.now, map: data.globalExtra});
        joined.get(type).entry = {
            leaderboardEntryId: String(state.playerId), score: Number(data.score), extra: data.extra,
            updatedAt: Math.floor(state.now / 1000),
        };
    }

    function nthLevel(count) {
        let id = 0;
        for (const [hotel, levels] of content.LevelsOfHotels) {
            if (count > 0) id = hotel * 1000 + Math.min(count, levels);
            count -= levels;
        }
        return id;
    }

    function rivals(type, round) {
        const {TopScore = 100, Head = 0, CountsLevels} = content.Boards[type] || {};
        const top = TopScore * (Head + (1 - Head) * round.age);
        return content.Players.map((player, index) => {
            const dice = crypto.createHash('md5').update(player.Name + type + round.number).digest();
            const score = Math.floor(top * (dice[0] / 255) ** 2) + 1, idle = day * dice[1] / 128;
            return {
                leaderboardEntryId: String(firstRivalId + index + 1), score: CountsLevels ? nthLevel(score) : score,
                extra: JSON.stringify(player), updatedAt: Math.floor(Math.max(round.latest - idle, round.start) / 1000),
            };
        });
    }

    function listBoard(query) {
        if (query.updateData) keepScore(query.updateData);
        const type = query.leaderboardType, round = roundOf(type), mine = joined.get(type);
        const entries = rivals(type, round).concat(mine ? [mine.entry] : []).sort((a, b) => b.score - a.score);
        entries.forEach((entry, index) => { entry.rank = index + 1; });
        return [type, {
            leaderboardEntries: entries.slice(0, query.count || undefined),
            me: mine?.entry,
            info: {
                leaderboardId: String(round.number), updateEndTime: round.scoringEnd, endTime: round.end,
                extra: mine ? mine.map : query.updateData?.globalExtra,
            },
        }];
    }

    return {
        ListMultipleLeaderboards: request => ({leaderboards: Object.fromEntries(request.queryList.map(listBoard))}),
        UpdateMultipleLeaderboards(request) {
            request.dataList.filter(data => joined.has(data.leaderboardType)).forEach(keepScore);
            return {};
        },
        QuitMultipleLeaderboards(request) {
            for (const [type, id] of Object.entries(request.assignLeaderboardIds)) {
                if (id === String(roundOf(type).number)) joined.delete(type);
            }
            return {};
        },
    };
};
