// node server.js CERTIFICATE KEY PING_INTERVAL PING_TIMEOUT [refuses]
// Writes its port, and then a line for each thing that it hears. It ends with its input.
const fs = require("fs");
const https = require("https");
const { Server } = require("socket.io");

const [certificate, key, pingInterval, pingTimeout, refuses] = process.argv.slice(2);
const web = https.createServer({ cert: fs.readFileSync(certificate), key: fs.readFileSync(key) });
const io = new Server(web, { pingInterval: Number(pingInterval), pingTimeout: Number(pingTimeout) });

io.use((socket, next) => next(refuses ? new Error("not today") : undefined));
io.on("connection", (socket) => {
  socket.conn.on("packet", (packet) => packet.type === "pong" && console.log("pong"));
  socket.on("disconnect", () => console.log("disconnect"));
  socket.on("sync", (acknowledge) => acknowledge());
  socket.on("note", (...values) => console.log(JSON.stringify(values)));
  socket.on("echo", (...values) => socket.emit("echo", ...values));
  socket.on("leave me", () => socket.disconnect());
  socket.on("history", (count) =>
    socket.emit("buffer", Array.from({ length: count }, (_, i) => ({ message: `${i}ばんめの"ことば"` }))));
});

web.listen(0, "127.0.0.1", () => console.log(web.address().port));
process.stdin.on("end", () => process.exit()).resume();
