-- The town's weather: rain or snow, and the overlay that tints the map. Fair weather has the colour of the hour.
local saved = require "rules.saved"
local sounds = require "sounds"
local color = require "color"

local weather = { name = "fair" }

local function rain()
  local manager = RainManager.GetInstance()
  manager:SetRainArg(2, 34)
  manager:SetSplashArg(true, 4)
  manager:SetWindArg(true, 2, 7, 2, 4)
  manager:SetLightScreenArg(true, 7, 1.5, 0.8)
  manager:RegisterLightSoundFunc(function() sounds.play "thunder" end)
  manager:OpenRain "weather/rain.ebon3d"
end

local function snow()
  local manager = SnowManager.GetInstance()
  manager:CreateSnowCamera(30, 5, 60, 0, 0, 0, 0)
  manager:SetSnowArg(2, 3.5)
  manager:SetWindArg(true, 0.7, 4, 3)
  manager:OpenSnow "weather/snow.ebon3d"
end

local kinds = {
  fair = { next = "rain" },
  rain = { next = "snow", veil = color "1c2c5850", open = rain },
  snow = { next = "fair", veil = color "d4e4ff48", open = snow },
}
local hours = { dusk = color "ff8c5a14", night = color "06187880", dawn = color "c8e4ff20" }
local veil, tint

local function wanted_tint() return kinds[weather.name].veil or hours[saved.hour] end

local function open()
  RainManager.ForceCloseRain()
  SnowManager.ForceCloseSnow()
  if kinds[weather.name].open then kinds[weather.name].open() end
end

-- The scene switch ends rain and snow, and destroys the overlay.
function weather.begin()
  veil = SyncResLoader.LoadGameObjectFromBundle("weather/veil.ebon3d"):Clone():Get "MeshRenderer"
  veil.Overrides = EbonEngine.PropertySet.New()
  tint = wanted_tint()
  open()
end

function weather.change()
  weather.name = kinds[weather.name].next
  open()
end

function weather.update(seconds)
  tint = Color.Lerp(tint, wanted_tint(), seconds * 1.5)
  veil.Enabled = tint.a > 0.004
  veil.Overrides:Set("_Color", tint)
end

return weather
