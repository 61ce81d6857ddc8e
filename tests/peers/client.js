// node client.js ADDRESS AUTHORITY
// Reads lines [NAME] and [NAME, EVENT, ARGUMENT…]. Each name is a connection, made at its first line. The answer to a
// line comes when the server has handled it: all that the connection has heard since, as a list of [EVENT, ARGUMENT].
// With the event "await ping" it comes after the next ping. It ends with its input.
const fs = require("fs");
const readline = require("readline");
const { io } = require("socket.io-client");

const [address, authority] = process.argv.slice(2);
const connections = new Map();

function connect(name) {
  const socket = io(address, {
    ca: fs.readFileSync(authority), transports: ["websocket"], reconnection: false, forceNew: true,
  });
  const heard = [];
  socket.onAny((...event) => heard.push(event));
  const ended = new Promise((resolve) => {
    socket.on("disconnect", (reason) => resolve(heard.push(["disconnect", reason])));
    socket.on("connect_error", () => resolve(heard.push(["disconnect", "no connection"])));
  });
  connections.set(name, { socket, heard, ended });
}

(async () => {
  for await (const line of readline.createInterface({ input: process.stdin })) {
    const [name, ...event] = JSON.parse(line);
    if (!connections.has(name)) connect(name);
    const { socket, heard, ended } = connections.get(name);
    if (event[0] === "await ping") await Promise.race([ended, new Promise((go) => socket.io.once("ping", go))]);
    else if (event.length > 0) socket.emit(...event);
    await Promise.race([ended, socket.emitWithAck("sync").catch(() => ended)]);
    console.log(JSON.stringify(heard.splice(0)));
  }
  process.exit();
})();
