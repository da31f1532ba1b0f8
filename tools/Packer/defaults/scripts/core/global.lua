-- Runs before every other script, and again whenever the scripts are reloaded.

-- Formats an error for the log: the message, then the stack trace.
function traceback(text)
  return debug.traceback(tostring(text), 2)
end

-- The client logs stack traces with this.
function loginfo(text)
  print(text)
end

-- Bones per vertex, by entity type: 1, 2 or 4. Types that are not listed get 1, which creases joints.
SkinQualityConfig = { MainRole = 4, OtherRole = 2, NPC = 2, Monster = 2, Mount = 2, Pet = 2, Wing = 2, Sprite = 2, Soldier = 2 }

-- The client calls these by name. A game overrides the ones that it needs in "main.lua".
local function nothing() end
for name in ([[
  update Stop OnCreateUiManager OnBackstageFlag
  OnWindowLoadCallback OnWindowDisplay OnWindowClose OverallOnClickCall HookOnClickHelp
  OnNetAsyncConnected OnNetDisconnect OnNetRecv SetLiftState
  GMMsg PrintLua PrintLuaGloabTable mem_report
]]):gmatch "%S+" do
  _G[name] = _G[name] or nothing
end
PlatformInterface = PlatformInterface or { CallScriptFunc = nothing }

-- The client sets its "__filter_ref" to 0 when the filter of UICamera expires.
BaseUIPanel = BaseUIPanel or {}

-- Called when an update of the running game has ended and the game goes on: after its script "reload", or because nothing was new. In
-- the second case the client calls only a function that another script has defined, since this one would start the game again.
ReConnectSuccess = ReConnectSuccess or function() start() end
