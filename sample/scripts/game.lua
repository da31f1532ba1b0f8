-- The game itself. So far it keeps the time.
local game = {}

local played, told = 0, 0

function game.say(...) print("[game]", ...) end

function game.start() game.say("started") end

function game.update(seconds)
  played = played + seconds
  local minutes = math.floor(played / 60)
  if minutes > told then game.say(minutes .. " min played") end
  told = minutes
end

function game.stop() game.say(("stopped after %.0f s"):format(played)) end

return game
