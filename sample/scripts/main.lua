-- The callbacks that the client calls by name. The game itself starts in "game".
local game = require "game"
local river = require "river"
local passages = require "places.passages"
local window = require "windows.window"

start, update, Stop = game.start, game.update, game.stop
OnWindowLoadCallback, OnWindowDisplay, OnWindowClose = window.on_loaded, window.on_displayed, window.on_closed
SetLiftState = passages.on_lift

function OnNetAsyncConnected(ok, handle, link) river.connected(ok, link) end
function OnNetDisconnect(link) river.disconnected(link) end
function OnNetRecv(kind, link) river.received(kind) end
