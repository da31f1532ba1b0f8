-- Native classes as scripts see them. A class has a table of its own, reached by name, which holds its functions,
-- constants and nested classes as plain fields; objects are userdata whose metatable finds members through it.
local errors = ...
local failure_mark, raise, guard = errors.failure_mark, errors.raise, errors.guard

local pairs, rawget, rawset, setmetatable = pairs, rawget, rawset, setmetatable
local tonumber, tostring, type = tonumber, tostring, type
local error, format, sub, copy = error, string.format, string.sub, require("ffi").copy
local globals = _G

-- Slots of collected objects, for native code to free: their count, then the slots.
local dead = { 0 }
local held = require("ffi").new("int64_t[2]")

local function collected(object)
  copy(held, object, 16)
  local count = dead[1] + 1
  dead[1] = count
  dead[count + 1] = tonumber(held[1])
end

-- By number: { base, derived = {}, getters, setters, table, metatable, and the members found so far, own and inherited }
local classes = {}

local function forget(class)
  for _, found in pairs({ class.owners, class.found_getters, class.found_setters }) do
    for key in pairs(found) do found[key] = nil end
  end
  for derived in pairs(class.derived) do forget(derived) end
end

local function link(class, base)
  if class.base then class.base.derived[class] = nil end
  class.base = base
  if base then base.derived[class] = true end
  forget(class)
end

-- The first of the class and its ancestors that has the member: the class table that holds it, its getter or setter.
local function find_owner(class, key)
  local from = class
  while from do
    if from.table and rawget(from.table, key) ~= nil then
      class.owners[key] = from.table
      return from.table
    end
    from = from.base
  end
end

local function find_accessor(class, kind, key)
  local from = class
  while from do
    local accessor = from[kind][key]
    if accessor then
      class["found_" .. kind][key] = accessor
      return accessor
    end
    from = from.base
  end
end

local function make_index(class)
  local owners, getters = class.owners, class.found_getters
  return function(object, key)
    local owner = owners[key] or find_owner(class, key)
    if owner then return rawget(owner, key) end
    local get = getters[key] or find_accessor(class, "getters", key)
    if get then
      local value, text, position, name = get(object)
      if value == failure_mark then raise(text, position, name) end
      return value
    end
  end
end

local function make_newindex(class, otherwise)
  local setters = class.found_setters
  return function(object, key, value)
    local set = setters[key] or find_accessor(class, "setters", key)
    if not set then return otherwise(object, key, value) end
    local mark, text, position, name = set(object, value)
    if mark == failure_mark then raise(text, position, name) end
  end
end

local function declare(number, base)
  local class = { derived = {}, getters = {}, setters = {}, owners = {}, found_getters = {}, found_setters = {} }
  classes[number] = class
  link(class, classes[base])
end

-- The open modules, classes and libraries, innermost last.
local open = {}

local function enter(name)
  local parent = open[#open] and open[#open].table or globals
  local inner = rawget(parent, name)
  if type(inner) ~= "table" then
    inner = {}
    rawset(parent, name, inner)
  end
  return inner
end

return {
  dead = dead,
  userdata = setmetatable({}, { __mode = "v" }),
  declare = declare,

  open_module = function(name)
    open[#open + 1] = { table = name and enter(name) or globals }
  end,

  open_library = function(name)
    open[#open + 1] = { table = enter(name) }
  end,

  open_class = function(number, base, name)
    local class = classes[number]
    class.name = name
    class.table = enter(name)
    if base > 0 then link(class, classes[base]) end
    local index = make_index(class)
    class.metatable = class.metatable or {}
    class.metatable.__gc = collected
    class.metatable.__index = index
    class.metatable.__newindex = make_newindex(class, function(_, key)
      error(format("class %s has no variable %s that can be set", name, tostring(key)), 2)
    end)
    setmetatable(class.table, {
      __index = index,
      -- A script may add to a class; its objects and derived classes see that.
      __newindex = make_newindex(class, function(self, key, value)
        rawset(self, key, value)
        forget(class)
      end),
    })
    open[#open + 1] = class
    return class.metatable
  end,

  close = function() open[#open] = nil end,

  add_function = function(name, wrap)
    local target = open[#open]
    if sub(name, 1, 2) == "__" and target.metatable then
      target.metatable[name] = guard(wrap)
    else
      rawset(target.table, name, guard(wrap))
    end
  end,

  add_variable = function(name, getter, setter)
    local class = open[#open]
    class.getters[name] = getter
    class.setters[name] = setter
  end,

  add_constant = function(name, value)
    rawset(open[#open].table, name, value)
  end,
}
