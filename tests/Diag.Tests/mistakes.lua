-- Calls every function and sets every variable of docs/api.lua with bad values. A case is one bad value among good ones.
local list = ...
local cases = {}

local left_out = {
  ["EbonEngine.Application.Quit"] = true, ["JLog.QuitGame"] = true, -- end the game
  ["Util.EnableRemoteDebug"] = true,                                -- opens a port
}

local bad = { { "nil" }, { "-1", -1 }, { "0/0", 0 / 0 }, { "'typo'", "typo" } }

local function at(path)
  local value = _G
  for part in path:gmatch "[^.]+" do
    if type(value) ~= "table" then return nil end
    value = value[part]
  end
  return value
end

local function class_of(name) return at(name) or at("EbonEngine." .. name) or at("System." .. name) end

local function try(call, ...)
  local done, value = pcall(call, ...)
  return done and value or nil
end

local trash = {}
local function new_object()
  local object = EbonEngine.GameObject.Create("tried")
  trash[#trash + 1] = object
  return object
end

local known = {
  GameObject = new_object,
  Transform = function() return new_object().Transform end,
  Texture = function() return EbonEngine.Texture.Create(2, 2) end,
  Mesh = function() return EbonEngine.Mesh.CreateCube() end,
  Material = function() return EbonEngine.Material.Create(nil) end,
  Type = function() return EbonEngine.Light.GetClassType() end,
  Vector2 = function() return Vector2.New(1, 1) end,
  Vector3 = function() return Vector3.New(1, 1, 1) end,
  Vector4 = function() return Vector4.New(1, 1, 1, 1) end,
  Quaternion = function() return Quaternion.New() end,
  Color = function() return Color.New(1, 1, 1) end,
  Ray = function() return Ray.New(Vector3.New(), Vector3.New(0, 0, 1)) end,
  Camera = function() return new_object():Add("Camera") end,
}

local function object_of(name)
  if known[name] then return known[name]() end
  local class = class_of(name)
  if type(class) ~= "table" then return nil end
  for _, get in ipairs { "GetInstance", "Instance", "instance", "New" } do
    local found = try(function()
      local value = class[get]
      if type(value) == "function" then value = value() end
      return value
    end)
    if found then return found end
  end
  return try(function() return new_object():Add(name) end)
end

local function good(kind)
  kind = kind:gsub("%?$", "")
  if kind == "number" or kind == "integer" then return 1
  elseif kind == "string" then return "x"
  elseif kind == "boolean" then return true
  elseif kind == "any" or kind == "table" then return 1
  elseif kind:find "^fun" or kind:find "|fun" then return function() end
  elseif kind:find "%[%]" or kind:find "^List" then return {}
  end
  return object_of(kind) or 1
end

local is_table = { Vector2 = true, Vector3 = true, Vector4 = true, Quaternion = true, Color = true, Ray = true }

-- Reads the list.
local params, class = {}, nil
local function add(name, run) cases[#cases + 1] = { name = name, run = run } end

for line in list:gmatch "[^\n]+" do
  local field, kind = line:match "^%-%-%-@field ([%w_]+) (%S+)"
  local param, param_kind = line:match "^%-%-%-@param ([%w_.]+) (%S+)"
  if line:find "^%-%-%-@class" then
    class, params = line:match "^%-%-%-@class ([%w_.]+)", {}
  elseif field then
    local owner = class
    for _, value in ipairs(is_table[owner] and {} or bad) do
      add(owner .. "." .. field .. " = " .. value[1], function()
        local target = class_of(owner)
        if type(target) == "table" then (object_of(owner) or target)[field] = value[2] end
      end)
    end
  elseif param then
    params[#params + 1] = (param_kind:find "^fun" or param_kind:find "|fun") and "fun" or param_kind
  elseif line:find "^function " then
    local path, colon, name = line:match "^function ([%w_.]-)([.:])([%w_]+)%("
    if path and not left_out[path .. "." .. name] and class_of(path) and not is_table[path] then
      local kinds = params
      for place = 1, #kinds do
        for _, value in ipairs(bad) do
          add(path .. colon .. name .. " #" .. place .. " " .. value[1], function()
            local owner = class_of(path)
            local arguments, count = {}, #kinds
            for i = 1, count do if i == place then arguments[i] = value[2] else arguments[i] = good(kinds[i]) end end
            if colon == ":" then
              local object = object_of(path)
              return object and object[name](object, unpack(arguments, 1, count))
            end
            return owner[name](unpack(arguments, 1, count))
          end)
        end
      end
      if #kinds == 0 then
        add(path .. colon .. name, function()
          if colon == "." then return class_of(path)[name]() end
          local object = object_of(path)
          return object and object[name](object)
        end)
      end
    end
    params = {}
  end
end

-- Runs a case. Returns its name and the error, or an empty text.
local function run(number)
  local case = cases[number]
  local done, problem = pcall(case.run)
  return case.name, done and "" or tostring(problem)
end

return #cases, run, function()
  for i = #trash, 1, -1 do
    if EbonEngine.EngineObject.Exists(trash[i]) then trash[i]:DestroyNow() end
    trash[i] = nil
  end
end
