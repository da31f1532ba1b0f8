-- Run before every other script, and again whenever the scripts are loaded anew.

-- What the log shows of an error: the message, then who called whom.
function traceback(text)
  return debug.traceback(tostring(text), 2)
end

-- Quality levels of the characters' looks, by name.
SkinQualityConfig = {}

-- The client calls these by name. A game defines those that it wants to hear of in "main.lua".
local function nothing() end
for name in ([[
  update Stop OnCreateUiManager
  OnWindowLoadCallback OnWindowDisplay OnWindowClose OverallOnClickCall
  OnNetAsyncConnected OnNetDisconnect OnNetRecv
]]):gmatch "%a+" do
  _G[name] = _G[name] or nothing
end

start = start or function() error("scripts/main.lua defines no function start") end

-- With the scripts of an update the game starts over.
ReConnectSuccess = ReConnectSuccess or function() start() end
