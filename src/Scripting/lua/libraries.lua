-- The standard libraries as a game's scripts find them.
local has_room, quit = ...
local error, pairs, type = error, pairs, type

-- Functions that call a script back from inside the library stand on the thread's own stack. Scripts that call
-- themselves through them without end get an error before it is used up.
local function guard(library, name, calls_back)
  local call = library[name]
  library[name] = function(...)
    if calls_back(...) and not has_room() then error("stack overflow: scripts call themselves through '" .. name .. "' without end", 2) end
    return call(...)
  end
end

local function always() return true end

guard(string, "gsub", function(_, _, replacement) return type(replacement) == "function" or type(replacement) == "table" end)
guard(table, "sort", function(_, before) return before ~= nil end)
guard(table, "foreach", always)
guard(table, "foreachi", always)

local lpeg = require("lpeg")
guard(lpeg, "match", always)

-- The engine ends the program in its own order, in which the scripts hear of it; the script itself ends here.
function os.exit()
  quit()
  error("os.exit: the game ends", 2)
end

-- Keeps every library within reach of "require": the reload empties package.loaded, the standard entries included,
-- and each module is then asked for again.
local loaded, preload = package.loaded, package.preload
loaded.ffi = require("ffi")
loaded.lpeg = lpeg
for name, library in pairs(loaded) do
  preload[name] = function() return library end
end

return {}
