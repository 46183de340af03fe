// Mails, friends' gifts and the support desk, by the same rules as the game's built-in server.
'use strict';
const day = 24 * 60 * 60 * 1000;
const [SENT, CLAIMED, ASKED, HELPED] = [0, 1, 2, 3];
const REPLY = 1, FINISHED = 2, deletionWish = 5;
const minute = 60 * 1000;

module.exports = ({content, state, refuse}) => {
    const firstDay = state.now, claimedMails = new Set(), talk = [];
    const granted = new Map();  // wishes of the player, by the names of the gifts that answer them
    let gifts = {}, hasNews = false, wasInvited = false, invitedAt = Infinity;

    // What the player does with gifts is remembered until the next day.
    function today() {
        const number = Math.floor(state.now / day);
        if (gifts.number !== number) gifts = {number, done: new Set(), sent: new Set(), asked: new Set()};
        return gifts;
    }

    // What a friend is up to on a day: 0 sends a gift, 1 asks for one, and the others have one for whoever asks.
    const turnOf = (number, place) => (number + place) % 4;
    const giftName = (number, from, to, kind) => `${number}-${from}-${to}-${kind}`;

    function listGifts() {
        const {number, done, sent, asked} = today(), me = state.facebookId, list = [];
        const add = (from, to, status) => list.push({
            giftId: giftName(number, from, to, status >> 1), senderFacebookId: from, receiverFacebookId: to,
            giftStatus: status, expire: (number + 1) * day, isToday: true,
        });
        for (const [giftId, {from, at}] of granted) {
            if (state.now < at || state.now >= at + 7 * day) continue;
            list.push({giftId, senderFacebookId: from, receiverFacebookId: me, giftStatus: SENT, expire: at + 7 * day});
        }
        content('People').friends.forEach(({id}, place) => {
            const turn = turnOf(number, place);
            if (turn < 2) add(id, me, turn ? ASKED : SENT);
            if (sent.has(id)) add(me, id, turn ? SENT : CLAIMED);
            if (asked.has(id)) add(me, id, turn < 2 ? ASKED : HELPED);
        });
        return {gifts: list.filter(gift => !done.has(gift.giftId))};
    }

    function sendGifts(request) {
        for (const id of request.targetFacebookIds) today().sent.add(id);
        return {};
    }

    // A granted wish comes some time after it was made, be it on the next day, and waits for a week.
    function askGifts(request) {
        const {number, asked} = today();
        content('People').friends.forEach(({id}, place) => {
            if (!request.targetFacebookIds.includes(id) || asked.has(id)) return;
            asked.add(id);
            if (turnOf(number, place) < 2) return;
            granted.set(giftName(number, id, state.facebookId, 2), {from: id, at: state.now + (place + 1) * 20 * minute});
        });
        return {};
    }

    function finish(request) {
        const {done} = today(), fresh = request.giftIds.filter(id => !done.has(id) && done.add(id));
        for (const id of fresh) granted.delete(id);
        return {giftIds: fresh};
    }

    // From the day on which somebody has followed the player's link, guests come, each so many days later.
    const hasArrived = guest => invitedAt + guest.days * day <= state.now;

    // What doesn't expire: a gift for connecting, and for both sides of an invitation.
    function thanksMails() {
        const {connected, inviter, invited} = content('ThanksMails');
        const thanks = content('Invited').invited.filter(hasArrived).map(({playerId, name}) => ({
            ...JSON.parse(JSON.stringify(inviter), (_, text) => text.replaceAll ? text.replaceAll('{0}', name) : text),
            mailId: `inviter-${playerId}`,
        }));
        if (state.facebookId) thanks.push({...connected, mailId: 'connected-facebookId'});
        return wasInvited ? [invited, ...thanks] : thanks;
    }

    // The talk's requests name no language, but the copy of the save does.
    function localeOfSave() {
        try {
            return JSON.parse(state.profile.json).StorageCommon.locale;
        } catch {
            return 'en';
        }
    }

    function addAnswer(name, locale = localeOfSave()) {
        const answers = content('Support');
        talk.push({messageType: REPLY, message: answers[locale]?.[name] ?? answers[name], createdAt: state.now});
        hasNews = true;
    }

    const answers = {
        ListMail() {
            const age = state.now - firstDay;
            const isDue = mail => (mail.validTime || 0) <= age && age < mail.expire;
            const due = content('Mails').mails.filter(isDue).map(mail => ({...mail, expire: firstDay + mail.expire}));
            return {mails: [...due, ...thanksMails()].filter(mail => !claimedMails.has(mail.mailId))};
        },
        InviteFinished({inviteCode}) {
            if (inviteCode && inviteCode !== String(state.playerId)) wasInvited = true;
            return {};
        },
        ClaimMail({mailId}) {
            if (claimedMails.has(mailId)) refuse();
            claimedMails.add(mailId);
            return {mailId};
        },
        ListInvited() {
            const guests = invitedAt < Infinity ? content('Invited').invited : [];
            return {invited: guests.map(one => ({playerId: one.playerId, finished: hasArrived(one) ? FINISHED : 0}))};
        },
        ListGifts: listGifts,
        SendGifts: sendGifts,
        AskGifts: askGifts,
        ClaimGifts: finish,
        ReplyGifts: finish,
        ListUserComplainMessage() {
            if (talk.length === 0) addAnswer('welcome');
            hasNews = false;
            return {messages: talk};
        },
        SendUserComplainMessage({message}) {
            talk.push({...message, createdAt: state.now});
            addAnswer('answer');
            return {};
        },
        AutoSendUserComplainMessage({id, locale}) {
            addAnswer(id === deletionWish ? 'deletion' : 'answer', locale);
            return {id};
        },
        CheckUserComplainMessage: () => ({result: hasNews}),
    };
    // The pages that shared links lead to.
    const pages = {
        '/landing_page/invite'(query) {
            if (query.get('invite_code') === String(state.playerId)) invitedAt = Math.min(invitedAt, state.now);
        },
    };
    return {answers, pages};
};
