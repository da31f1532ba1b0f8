local meadow = require "meadow"
local weather = {}

local function rain(meshes, lightning)
  local manager = RainManager.GetInstance()
  manager:SetRainArg(meshes, 34)
  manager:SetSplashArg(true, meshes * 2)
  manager:SetWindArg(true, 2, lightning and 9 or 4, 2, 4)
  manager:SetLightScreenArg(lightning, 3, 1.6, 1)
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
  flowers = { next = "rain", sun = Color.New(0.72, 0.64, 0.5), sky = Color.New(0.55, 0.62, 0.74) },
  rain = { next = "lightning", sun = Color.New(0.26, 0.28, 0.3), sky = Color.New(0.56, 0.6, 0.72), open = function() rain(2, false) end },
  lightning = { next = "snow", sun = Color.New(0.12, 0.14, 0.2), sky = Color.New(0.28, 0.32, 0.44), bare = true, open = function() rain(3, true) end },
  snow = { next = "flowers", sun = Color.New(0.44, 0.41, 0.34), sky = Color.New(0.58, 0.64, 0.7), bare = true, cover = 0.93, open = snow },
}
local current

function weather.show(name)
  current = kinds[name]
  RainManager.ForceCloseRain()
  SnowManager.ForceCloseSnow()
  meadow.lights:SetMainLight(Vector3.New(48, -40, 0), current.sun, 1)
  meadow.lights:SetBackLight(Vector3.New(60, 140, 0), current.sky, 1)
  meadow.material.Color = Color.New(1, 1, 1, 1 - (current.cover or 0))
  meadow.plant(not current.bare)
  if current.open then current.open() end
end

function weather.next() weather.show(current.next) end

return weather
