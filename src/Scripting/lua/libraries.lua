-- Adapts the standard libraries for game scripts.
local errors, has_room, quit = ...
local error, pairs, pcall, select, type, xpcall = error, pairs, pcall, select, type, xpcall

-- Library functions that call back into Lua use the native stack. The guard turns endless recursion through them into an error
-- before that stack overflows.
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

-- Errors that a script catches name its own line, like those that reach native code. The tail calls leave no frame behind, so
-- the levels of "error" and "debug.traceback" count the script's functions.
local placed = errors.placed
-- An error inside a handler reaches no other handler and would lose its message there, so "pcall" catches it without one.
-- A probe tells whether one is running: only outside of handlers does it come back. `may_handle` saves it while none has begun.
local may_handle, probe = false, {}
local function is_handling()
  may_handle = may_handle and select(2, xpcall(error, function(message) return message end, probe)) ~= probe
  return may_handle
end
function _G.pcall(call, ...)
  if is_handling() then return pcall(call, ...) end
  return xpcall(call, placed, ...)
end
function _G.xpcall(call, handler, ...)
  if type(handler) ~= "function" then return xpcall(call, handler, ...) end
  return xpcall(call, function(message)
    may_handle = true
    return handler(placed(message))
  end, ...)
end

-- Requests an orderly shutdown, in which scripts get their usual callbacks, and aborts the calling script.
function os.exit()
  quit()
  error("os.exit: the game ends", 2)
end

-- Preloads every standard library, because a reload empties package.loaded and each module is then required again.
local loaded, preload = package.loaded, package.preload
loaded.ffi = require("ffi")
loaded.lpeg = lpeg
for name, library in pairs(loaded) do
  preload[name] = function() return library end
end

return {}
