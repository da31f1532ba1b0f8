-- The client calls these functions by name. Everything that the game does starts in "game".
local game = require "game"
local river = require "river"
local windows = require "windows"

local loading
function start()
  game.start()
  loading = true
end

-- The loading view goes when the first picture behind it is whole.
function update(seconds)
  game.update(seconds)
  if loading then UILoadPanel.Instance:Destroy() end
  loading = false
end
function Stop() game.stop() end

function OnCreateUiManager() end
function ReConnectSuccess() start() end

function OnWindowLoadCallback(index, window) windows.loaded(index, window) end
function OnWindowDisplay(index) end
function OnWindowClose(index) windows.closed(index) end
function OverallOnClickCall(button) end -- for games that note every click

function OnNetAsyncConnected(ok, handle, link) river.connected(ok, link) end
function OnNetDisconnect(link) river.disconnected(link) end
function OnNetRecv(kind, link) river.received(kind) end
