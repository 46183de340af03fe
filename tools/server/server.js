// A game server for tests and for play: node tools/server/server.js [--port 8750], then ./play --server ADDRESS
//
// It knows one player and keeps nothing. What it answers by itself lies in content/Server. A request for the client
// configuration whose route is a JSON object is an order instead:
//   answer   how to answer it: {status, headers, config, bytes (in hex), delay (in milliseconds)}
//   set      values to put into the server's state, such as {"token": null} to end the login, or {"slow": "GetProfile"}
//            to have the answers to such requests take 300 milliseconds
//   emit     events to send over all push connections: [[name, ...arguments]]; {"hex": ...} is an attachment
//   drop     true: all push connections are cut
//   seen     true: answers with the list of all requests since the last time
// GET /analytics shows how many events of each type have come.
'use strict';
const crypto = require('crypto');
const fs = require('fs');
const http = require('http');
const path = require('path');
const {setTimeout: wait} = require('timers/promises');
const zlib = require('zlib');
const protobuf = require('protobufjs');
const {Server} = require('socket.io');
const boardAnswers = require('./boards.js');
const postOffice = require('./post.js');

const home = path.join(__dirname, '..', '..');
const settings = fs.readFileSync(path.join(home, 'content', 'Settings', 'ConfigurationController.json'), 'utf8');
const secret = Buffer.from(JSON.parse(settings).ApiServerSecretBeta);
const schemas = fs.readdirSync(path.join(home, 'proto')).filter(name => name.endsWith('.proto'));
const root = new protobuf.Root();
root.resolvePath = (_, target) => path.join(home, 'proto', path.basename(target));
root.loadSync(schemas);
const messages = root.lookup('Ferrunkit.Network.API.Protocol');

const routes = {
    'GET /api/heart_beat': 'HeartBeat',
    'GET /client_config': 'GetConfig',
    'POST /bi': 'SendEvents',
    'POST /api/account/login': 'Login',
    'POST /api/account/facebook': 'BindFacebook',
    'POST /api/account/facebook/logout': 'UnbindFacebook',
    'POST /api/account/apple': 'BindApple',
    'POST /api/account/apple/logout': 'UnbindApple',
    'POST /api/account/invite_finished': 'InviteFinished',
    'GET /api/account/list_invited': 'ListInvited',
    'POST /api/account/bind_firebase': 'BindFirebase',
    'GET /api/account/test_groups': 'GetTestGroups',
    'GET /api/profile': 'GetProfile',
    'POST /api/profile': 'CreateProfile',
    'PUT /api/profile': 'UpdateProfile',
    'POST /api/user_complain': 'SendUserComplainMessage',
    'GET /api/user_complain': 'ListUserComplainMessage',
    'GET /api/user_complain/check': 'CheckUserComplainMessage',
    'POST /api/user_complain/auto': 'AutoSendUserComplainMessage',
    'GET /api/mail': 'ListMail',
    'POST /api/mail/claim': 'ClaimMail',
    'GET /api/gift': 'ListGifts',
    'POST /api/gift/send': 'SendGifts',
    'POST /api/gift/claim': 'ClaimGifts',
    'POST /api/gift/ask': 'AskGifts',
    'POST /api/gift/reply': 'ReplyGifts',
    'GET /api/activity/res_activity': 'GetResActivities',
    'GET /api/activity/time_activity': 'GetActivityTimes',
    'GET /announcement': 'ListAnnouncements',
    'POST /api/helpers/upload_file': 'UploadFile',
    'GET /api/shop': 'GetShopConfig',
    'GET /api/segmentation_config': 'GetSegmentationConfig',
    'GET /api/leaderboard/mul': 'ListMultipleLeaderboards',
    'POST /api/leaderboard/mul': 'UpdateMultipleLeaderboards',
    'POST /api/leaderboard/mul_quit': 'QuitMultipleLeaderboards',
    'GET /api/personas': 'GetPersonas',
    'POST /api/personas': 'UpdatePersonas',
};
const withoutLogin = ['GetConfig', 'SendEvents', 'Login', 'ListAnnouncements'];

const code = messages.lookupEnum('ErrorCode').values;
const state = {playerId: 4711, token: null, refreshToken: null, facebookId: '', profile: null, seen: []};
// Its clock runs so many milliseconds before the machine's; an order moves it by setting "now".
let ahead = 0;
Object.defineProperty(state, 'now', {get: () => Date.now() + ahead, set: time => { ahead = time - Date.now(); }});
const eventCounts = new Map();

class Refusal extends Error {
    constructor(number, reply) {
        super(number);
        this.number = number;
        this.reply = reply;
    }
}

function rc4(bytes) {
    const box = Uint8Array.from({length: 256}, (_, i) => i);
    for (let i = 0, j = 0; i < 256; i++) {
        j = (j + box[i] + secret[i % secret.length]) & 255;
        [box[i], box[j]] = [box[j], box[i]];
    }
    let i = 0, j = 0;
    return Buffer.from(bytes).map(byte => {
        i = (i + 1) & 255;
        j = (j + box[i]) & 255;
        [box[i], box[j]] = [box[j], box[i]];
        return byte ^ box[(box[i] + box[j]) & 255];
    });
}

// What lies in content/Server has property names that begin with a capital.
function content(name) {
    const text = fs.readFileSync(path.join(home, 'content', 'Server', name + '.json'), 'utf8');
    return JSON.parse(text, (key, value) => {
        if (!value || typeof value !== 'object' || Array.isArray(value)) return value;
        return Object.fromEntries(Object.entries(value).map(([k, v]) => [k.charAt(0).toLowerCase() + k.slice(1), v]));
    });
}

// Such as "gameEvent GAME_EVENT_LOADING_START" or "itemChange ITEM_COIN".
function typeOfEvent(envelope) {
    const type = messages.lookup(envelope.payloadType);
    if (!type || !type.oneofs || !type.oneofs.payload) return envelope.payloadType;
    const event = type.toObject(type.decode(envelope.payload), {enums: String, oneofs: true, defaults: true});
    const what = event[event.payload] || {};
    const kind = what.gameEventType || what.commonGameEventType || what.monetizationEventType || what.eventType ||
        what.item || what.feature || what.levelResult;
    return kind ? `${event.payload} ${kind}` : String(event.payload);
}

function showEvents(response) {
    const lines = [...eventCounts].sort().map(([type, count]) => `${String(count).padStart(6)}  ${type}\n`);
    response.writeHead(200, {'content-type': 'text/plain; charset=utf-8'}).end(lines.join(''));
}

const uploads = new Map();  // by their paths
const post = postOffice({content, state, refuse: () => { throw new Refusal(code.PARAMETER_ERROR); }});

const answers = {
    ...boardAnswers(state, path.join(home, 'content', 'Server', 'Leaderboards.json')),
    SendEvents(request) {
        for (const type of request.biEvents.map(typeOfEvent)) eventCounts.set(type, (eventCounts.get(type) || 0) + 1);
        return {};
    },
    HeartBeat: () => ({timestamp: state.now}),
    GetConfig: request => ({config: {json: JSON.stringify(content('Configs')[request.route] || {})}}),
    Login(request) {
        const sum = crypto.createHash('sha1').update(request.deviceId + secret).digest('hex');
        if (request.refreshToken) {
            if (request.refreshToken !== state.refreshToken) throw new Refusal(code.REFRESH_TOKEN_EXPIRE_ERROR);
        } else if (request.facebookToken) {
            if (state.boundElsewhere === request.facebookToken) state.playerId = 4712;
            state.facebookId = request.facebookToken;
        } else if (request.checksum !== sum) {
            throw new Refusal(code.CHECKSUM_ERROR);
        }
        state.token = crypto.randomUUID();
        state.refreshToken = crypto.randomUUID();
        return {
            playerId: state.playerId, token: state.token, refreshToken: state.refreshToken, expire: 3600000,
            timestamp: state.now, facebookId: state.facebookId, region: {countryCode: 'DE', timeZone: 'Europe/Berlin'},
        };
    },
    BindFacebook(request) {
        if (state.boundElsewhere === request.facebookToken) throw new Refusal(code.FACEBOOK_ALREADY_BINDED_ERROR);
        state.facebookId = request.facebookToken;
        return {facebookId: state.facebookId, facebookName: 'You'};
    },
    UploadFile(request) {
        const name = '/files/' + crypto.randomUUID();
        uploads.set(name, request.file.fileData);
        return {fileRul: 'http://127.0.0.1:' + server.address().port + name};
    },
    GetPersonas: () => ({personas: state.personas || {}}),
    UpdatePersonas: request => ({personas: state.personas = request.personas}),
    GetProfile(request) {
        if (!state.profile) throw new Refusal(code.PROFILE_NOT_EXISTS_ERROR);
        checkVersion(request);
        return {profile: state.profile};
    },
    CreateProfile(request) {
        state.profile = request.profile;
        return {};
    },
    UpdateProfile(request) {
        if (!state.profile) throw new Refusal(code.PROFILE_NOT_EXISTS_ERROR);
        checkVersion(request);
        state.profile = request.profile;
        return {profile: {version: request.profile.version}};
    },
    ...post.answers,
    ListAnnouncements: () => content('Announcements'),
};

function checkVersion(request) {
    if (state.disagrees || Number(request.oldVersion) !== Number(state.profile.version)) {
        throw new Refusal(code.PROFILE_VERSION_CONFLICTION_ERROR, {profile: state.profile});
    }
}

// The bytes of a request, whichever way it came, to the code and the bytes of its reply.
function answer(name, bytes, isCompressed, token) {
    const type = messages.lookupType('C' + name);
    let plain = rc4(bytes);
    if (isCompressed) plain = zlib.gunzipSync(plain);
    const request = type.toObject(type.decode(plain), {defaults: true, longs: Number});
    state.seen.push({name, isCompressed, size: plain.length});
    let number = 0, reply = {};
    try {
        if (!withoutLogin.includes(name) && (!token || token !== state.token)) throw new Refusal(code.TOKEN_EXPIRE_ERROR);
        reply = answers[name] ? answers[name](request) : {};
    } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        number = error.number;
        reply = error.reply || {};
    }
    const replyType = messages.lookupType('S' + name);
    return {request, number, bytes: Buffer.from(replyType.encode(replyType.fromObject(reply)).finish())};
}

async function serve(request, response) {
    if (request.method === 'GET' && request.url === '/analytics') return showEvents(response);
    if (request.method === 'GET' && uploads.has(request.url)) return response.end(uploads.get(request.url));
    const [place, query] = request.url.split('?'), visit = request.method === 'GET' && post.pages[place];
    if (visit) return response.end(visit(new URLSearchParams(query)));
    const chunks = [];
    for await (const chunk of request) chunks.push(chunk);
    const name = routes[request.headers['x-method'] + ' ' + request.url];
    if (request.method !== 'POST' || !name) return response.writeHead(404).end();
    const result = answer(name, Buffer.concat(chunks), 'x-gzip' in request.headers, request.headers['x-token']);
    const order = name === 'GetConfig' && result.request.route.startsWith('{') ? JSON.parse(result.request.route) : {};
    obey(order);

    const how = order.answer || {};
    let bytes = how.bytes !== undefined ? Buffer.from(how.bytes, 'hex') : result.bytes;
    if (how.config) bytes = messages.lookupType('SGetConfig').encode({config: {json: how.config}}).finish();
    const headers = {'x-errno': result.number, 'x-errmsg': result.number ? 'refused' : '', 'x-server-time': state.now};
    if (bytes.length > 1024 && request.headers['x-accept-gzip'] === '1') {
        bytes = zlib.gzipSync(bytes);
        headers['x-gzip'] = '1';
    }
    Object.assign(headers, how.headers);
    for (const key in headers) if (headers[key] === null) delete headers[key];
    await wait(how.delay || (name === state.slow ? 300 : 0));
    response.writeHead(how.status || 200, headers).end(rc4(bytes));
}

// What makes no sense is refused, and the server goes on.
const server = http.createServer((request, response) => {
    serve(request, response).catch(error => {
        console.error(error);
        response.writeHead(400).end();
    });
});

// ---------------------------------------------------------------------------------------------------------------------

const push = new Server(server, {transports: ['websocket'], pingInterval: 5000, pingTimeout: 5000});
push.use((socket, next) => next(socket.handshake.query['x-token'] === state.token ? undefined : new Error('token')));
push.on('connection', socket => {
    const token = socket.handshake.query['x-token'];
    state.seen.push({name: 'push connection'});
    socket.onAny((name, ...details) => {
        const done = details.pop();
        if (typeof done !== 'function') return;
        try {
            const [bytes, isCompressed] = details, result = answer(name.slice(1), bytes, isCompressed, token);
            done(String(result.number), '', rc4(zlib.gzipSync(result.bytes)), true);
        } catch (error) {
            console.error(error);
            done('400', 'bad request');
        }
    });
});

function obey(order) {
    Object.assign(state, order.set);
    for (const event of order.emit || []) {
        push.emit(...event.map(value => value && value.hex !== undefined ? rc4(Buffer.from(value.hex, 'hex')) : value));
    }
    if (order.drop) push.disconnectSockets(true);
    if (order.seen) {
        order.answer = {config: JSON.stringify(state.seen)};
        state.seen = [];
    }
}

const port = process.argv.indexOf('--port');
server.listen(port < 0 ? 8750 : Number(process.argv[port + 1]), '127.0.0.1', () => {
    console.log('http://127.0.0.1:' + server.address().port);
});
