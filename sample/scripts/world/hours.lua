-- The times of day: the colours of the scene, and the blend from one to the next.
local E = EbonEngine
local color = require "color"

-- The direction and size of the sun's or moon's disc.
local function disc(x, y, z, size)
  local far = math.sqrt(x * x + y * y + z * z)
  return Vector4.New(x / far, y / far, z / far, size)
end

local names = { "dusk", "night", "dawn" }
local hours = {
  dusk = {
    _SkyTop = color "4a4676", _SkyMiddle = color "b8708a", _SkyLow = color "eaa67c",
    _SunPlace = disc(-0.10, 0.115, 1, 0.045), _SunGlow = color "c07848", _Stars = color "202030", _Disc = color "ffe4b4",
    _Haze = Vector4.New(0.0045, 12, 0, 0), _LampColor = color "f0a05a", _Glow = 0.8,
    sun = color "ffb080", above = color "9480bc", below = color "4e4668",
  },
  night = {
    _SkyTop = color "10142e", _SkyMiddle = color "24305a", _SkyLow = color "4e6092",
    _SunPlace = disc(0.07, 0.26, 1, 0.04), _SunGlow = color "50608c", _Stars = color "c8d0f0", _Disc = color "f2ebd9",
    _Haze = Vector4.New(0.0045, 14, 0, 0), _LampColor = color "ffb468", _Glow = 1.2,
    sun = color "5a70a8", above = color "38446e", below = color "1e2440",
  },
  dawn = {
    _SkyTop = color "6f9db4", _SkyMiddle = color "a9c6c4", _SkyLow = color "dcd8c4",
    _SunPlace = disc(0.02, 0.17, 1, 0.04), _SunGlow = color "786038", _Stars = color "000000", _Disc = color "fff6e4",
    _Haze = Vector4.New(0.007, 16, 0, 0), _LampColor = color "806040", _Glow = 0.3,
    sun = color "ffe0b8", above = color "a0b4bc", below = color "78847c",
  },
}

local light
local now, before, passed = "dusk", "dusk", 1 -- the current hour, the previous one, and the blend's progress from 0 to 1

local function paint()
  local globals = E.Shader.Globals
  for name, value in pairs(hours[now]) do
    local old = hours[before][name]
    value = old + (value - old) * passed
    if name == "sun" then light.Color = value
    elseif name == "above" then E.RenderSettings.AmbientSky = value
    elseif name == "below" then E.RenderSettings.AmbientGround = value
    else globals:Set(name, value) end
  end
end

-- Starts at the named hour, or at the first if there is no such hour. Returns its name.
function hours.begin(name, sun)
  light = sun:Get("Light")
  now = hours[name] and name or names[1]
  before, passed = now, 1
  paint()
  return now
end

function hours.after(name)
  for i, each in ipairs(names) do
    if each == name then return names[i % #names + 1] end
  end
end

function hours.pass(name)
  if name ~= now then now, before, passed = name, now, 0 end
end

function hours.update(seconds)
  if passed == 1 then return end
  passed = math.min(1, passed + seconds / 3)
  paint()
end

return hours
