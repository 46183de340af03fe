// Mails, friends' gifts and the support desk, by the same rules as the game's built-in server.
'use strict';
const day = 24 * 60 * 60 * 1000;
const [SENT, CLAIMED, ASKED, HELPED] = [0, 1, 2, 3];
const REPLY = 1, FINISHED = 2, deletionWish = 5;

module.exports = ({content, state, refuse}) => {
    const firstDay = state.now, claimedMails = new Set(), talk = [];
    let gifts = {}, hasNews = false, wasInvited = false;

    // What the player does with gifts is remembered until the next day.
    function today() {
        const number = Math.floor(state.now / day);
        if (gifts.number !== number) gifts = {number, done: new Set(), sent: new Set(), asked: new Set()};
        return gifts;
    }

    // Each day some friends send one and others ask for one.
    function listGifts() {
        const {number, done, sent, asked} = today(), me = state.facebookId, list = [];
        const add = (from, to, status) => list.push({
            giftId: `${number}-${from}-${to}-${status >> 1}`, senderFacebookId: from, receiverFacebookId: to,
            giftStatus: status, expire: (number + 1) * day, isToday: true,
        });
        content('People').friends.forEach(({id}, place) => {
            const turn = (number + place) % 4;
            if (turn < 2) add(id, me, turn ? ASKED : SENT);
            if (sent.has(id)) add(me, id, turn ? SENT : CLAIMED);
            if (asked.has(id)) add(me, id, turn ? ASKED : HELPED);
        });
        return {gifts: list.filter(gift => !done.has(gift.giftId))};
    }

    const address = kind => request => {
        for (const id of request.targetFacebookIds) today()[kind].add(id);
        return {};
    };
    const finish = request => ({giftIds: request.giftIds.filter(id => !today().done.has(id) && today().done.add(id))});

    // What doesn't expire: a gift for connecting, and for both sides of an invitation. The player's guests are friends on
    // the social network.
    function thanksMails() {
        const {connected, inviter, invited} = content('ThanksMails');
        const guests = state.facebookId ? content('Invited').invited.filter(guest => guest.finished === FINISHED) : [];
        const friends = content('People').friends.filter(({id}) => guests.some(guest => guest.facebookId === id));
        const thanks = friends.map(({id, name}) => ({
            ...JSON.parse(JSON.stringify(inviter), (_, text) => text.replaceAll ? text.replaceAll('{0}', name) : text),
            mailId: `inviter-${id}`,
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

    return {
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
        ListGifts: listGifts,
        SendGifts: address('sent'),
        AskGifts: address('asked'),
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
};
