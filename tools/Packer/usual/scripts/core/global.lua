-- Run before every other script, and again whenever the scripts are loaded anew.

-- What the log shows of an error: the message, then who called whom.
function traceback(text)
  return debug.traceback(tostring(text), 2)
end

-- How many bones move a vertex, by entity type: 1, 2 or 4. With 1, which holds for types that are not named, joints crease.
SkinQualityConfig = { MainRole = 4, OtherRole = 2, NPC = 2, Monster = 2, Mount = 2, Pet = 2, Wing = 2, Sprite = 2, Soldier = 2 }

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
