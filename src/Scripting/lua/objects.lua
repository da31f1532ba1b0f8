-- Finalisers. They can run while native code allocates, so they never call native code: they queue a note, which
-- LuaState.Collect reads. For the same reason, a script's finaliser must not raise an error.
local ffi = require("ffi")
local copy, new, gc, metatype = ffi.copy, ffi.new, ffi.gc, ffi.metatype
local getmetatable, newproxy, pcall, rawset = getmetatable, newproxy, pcall, rawset
local setmetatable, tonumber, type = setmetatable, tonumber, type

-- The count, followed by the notes: slots of collected userdata, and error messages.
local notes = { 0 }
local function note(value)
  local count = notes[1] + 1
  notes[1] = count
  notes[count + 1] = value
end

local payload = new("int64_t[2]")
local function collected(object)
  copy(payload, object, 16)
  note(tonumber(payload[1]))
end

local function without_errors(finaliser)
  if type(finaliser) ~= "function" then return finaliser end
  return function(object)
    local done, problem = pcall(finaliser, object)
    if not done then note("error in a finaliser: " .. (type(problem) == "string" and problem or type(problem))) end
  end
end

function ffi.gc(object, finaliser) return gc(object, without_errors(finaliser)) end

function ffi.metatype(name, metatable)
  metatable.__gc = without_errors(metatable.__gc)
  return metatype(name, metatable)
end

local guarded = {
  __newindex = function(metatable, key, value)
    rawset(metatable, key, key == "__gc" and without_errors(value) or value)
  end,
}

function _G.newproxy(with_metatable)
  local proxy = newproxy(with_metatable)
  if with_metatable == true then setmetatable(getmetatable(proxy), guarded) end
  return proxy
end

return {
  notes = notes,
  collected = collected,
  -- A weak cache of each slot's userdata.
  userdata = setmetatable({}, { __mode = "v" }),
}
