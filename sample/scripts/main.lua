-- The client calls these functions by name. Everything that the game does starts in "game".
local game = require "game"

function start() game.start() end
function update(seconds) game.update(seconds) end
function Stop() game.stop() end

function OnCreateUiManager() end
function ReConnectSuccess() game.say("back online") end

function OnNetAsyncConnected(ok, handle, net) game.say(ok and "connected" or "no connection", net) end
function OnNetDisconnect(net) game.say("disconnected", net) end
function OnNetRecv(kind, net) game.say("message", kind, net) end
