-- The HUD of the far bank (the landing and the town). "acts" holds the actions of its buttons.
local travel = require "travel"
local words = require "words"
local saved = require "rules.saved"
local weather = require "places.weather"
local chat = require "windows.chat"
local minimap = require "windows.minimap"

local bank = require("windows.window").new("bank")
bank.acts = {}

function bank.loaded()
  for name, act in pairs(bank.acts) do bank:on_press(name, act) end
  chat.open_with(bank:part "chat")
  minimap.show_in(bank, travel.place)
end

function bank.show()
  local name = travel.place.name
  bank:write("title", words.places[name].title)
  bank:write("hint", words.places[name].hint)
  bank:part("hour").Active, bank:part("weather").Active = name == "landing", name == "town"
  bank:write("hour", words.hours[saved.hour])
  bank:part("sky", "UISprite").spriteName = saved.hour
  bank:write("weather", words.weather[weather.name])
end

function bank.enter(place)
  if place.arrivals then bank:open() end
end

function bank.leave() bank:close() end
function bank.is_ready() return bank.root ~= nil or not bank.wanted end

return bank
