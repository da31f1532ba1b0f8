-- Native classes as scripts see them. A class has a table of its own, reached by name, which holds its functions,
-- constants and nested classes as plain fields; objects are userdata whose metatable finds members through it.
local errors, collected, warn = ...
local failed, raise, guard = errors.failed, errors.raise, errors.guard

local pairs, rawget, rawset, setmetatable = pairs, rawget, rawset, setmetatable
local tostring, type = tostring, type
local error, byte, format, min, sub = error, string.byte, string.format, math.min, string.sub
local globals, package, table = _G, package, table

-- Class records by type number: { base, derived = {}, getters, setters, table, metatable, and the member lookup caches }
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

-- Searches the class and its ancestors for a member, and caches its getter or the class table that holds it.
local function find(class, key)
  local from = class
  while from do
    local get = from.getters[key]
    if get then
      class.found_getters[key] = get
      return get
    end
    if from.table and rawget(from.table, key) ~= nil then
      class.owners[key] = from.table
      return nil, from.table
    end
    from = from.base
  end
end

local function make_index(class)
  local getters, owners = class.found_getters, class.owners
  return function(object, key)
    local get, owner = getters[key], nil
    if not get then
      owner = owners[key]
      if not owner then get, owner = find(class, key) end
    end
    if get then
      local value = get(object)
      if value == failed then raise() end
      return value
    end
    -- The value itself is not cached: a script may replace it in the class table.
    if owner then return rawget(owner, key) end
    if class.get_item and object ~= class.table then
      local value = class.get_item(object, key)
      if value == failed then raise() end
      return value
    end
  end
end

local function find_setter(class, key)
  local from = class
  while from do
    local set = from.setters[key]
    if set then
      class.found_setters[key] = set
      return set
    end
    from = from.base
  end
end

local function make_newindex(class, otherwise)
  local setters = class.found_setters
  return function(object, key, value)
    local set = setters[key] or find_setter(class, key)
    if not set then return otherwise(object, key, value) end
    if set(object, value) == failed then raise() end
  end
end

-- The least number of letters to add, remove or replace that turns one word into the other.
local function distance(from, to)
  local row = {}
  for j = 0, #to do row[j] = j end
  for i = 1, #from do
    local diagonal = row[0]
    row[0] = i
    for j = 1, #to do
      local changed = diagonal + (byte(from, i) == byte(to, j) and 0 or 1)
      diagonal, row[j] = row[j], min(changed, row[j] + 1, row[j - 1] + 1)
    end
  end
  return row[#to]
end

-- A script may add to a class, but a name that is almost that of a variable is a slip.
local function warn_if_misspelt(class, key)
  local from = class
  while from and type(key) == "string" do
    for name in pairs(from.setters) do
      if #name > 4 and distance(key, name) <= 2 then
        return warn(errors.at_script_line(format("class %s has no variable %s: did you mean %s?", class.name, key, name)))
      end
    end
    from = from.base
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
  declare = declare,

  open_module = function(name)
    open[#open + 1] = { table = name and enter(name) or globals }
  end,

  open_nameless = function()
    open[#open + 1] = { table = {} }
  end,

  add_alias = function(alias, name)
    rawset(open[#open].table, alias, enter(name))
  end,

  open_library = function(name)
    open[#open + 1] = { table = enter(name) }
  end,

  open_class = function(number, base, name)
    local class = classes[number]
    class.name = name
    class.table = enter(name)
    if base > 0 then link(class, classes[base]) else forget(class) end
    local index = make_index(class)
    class.metatable = class.metatable or {}
    class.metatable.__gc = collected
    class.metatable.__index = index
    class.metatable.__newindex = make_newindex(class, function(object, key, value)
      if not class.set_item then error(format("class %s has no variable %s that can be set", name, tostring(key)), 2) end
      if class.set_item(object, key, value) == failed then raise() end
    end)
    setmetatable(class.table, {
      __index = index,
      -- A script may add to a class; its objects and derived classes see that.
      __newindex = make_newindex(class, function(self, key, value)
        if find(class, key) then error(format("class %s has no variable %s that can be set", name, tostring(key)), 2) end
        warn_if_misspelt(class, key)
        rawset(self, key, value)
        forget(class)
      end),
    })
    open[#open + 1] = class
    return class.metatable
  end,

  close = function() open[#open] = nil end,

  add_function = function(name, wrap, results, safe_count)
    local target = open[#open]
    if sub(name, 1, 2) == "__" and target.metatable then
      target.metatable[name] = guard(wrap, results)
    else
      rawset(target.table, name, guard(wrap, results, safe_count))
    end
  end,

  add_variable = function(name, getter, setter)
    local class = open[#open]
    class.getters[name] = getter
    class.setters[name] = setter
  end,

  -- The indexer, used for keys that are not member names.
  add_items = function(_, getter, setter)
    local class = open[#open]
    class.get_item, class.set_item = getter, setter
  end,

  add_searcher = function(wrap) table.insert(package.loaders, 2, guard(wrap)) end,

  add_constant = function(name, value)
    rawset(open[#open].table, name, value)
  end,
}
