-- The client calls these functions by name. Everything that the game does starts in "game".
local game = require "game"
local river = require "river"

function start()
  game.start()
  UILoadPanel.Instance:Destroy()
end
function update(seconds) game.update(seconds) end
function Stop() game.stop() end

function OnCreateUiManager() end
function ReConnectSuccess() start() end

function OnNetAsyncConnected(ok, handle, link) river.connected(ok, link) end
function OnNetDisconnect(link) river.disconnected(link) end
function OnNetRecv(kind, link) river.received(kind) end
