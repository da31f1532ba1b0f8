-- The display of the far bank. "acts" says what its buttons do.
local travel = require "travel"
local words = require "words"

local bank = require("windows.window").new("bank")
bank.acts = {}

function bank.loaded()
  for name, act in pairs(bank.acts) do bank:on_press(name, act) end
end

function bank.show() bank:write("title", words.places[travel.place.name]) end

function bank.enter(place)
  if place.arrivals then bank:open() end
end

function bank.leave() bank:close() end
function bank.is_ready() return bank.root ~= nil or not bank.wanted end

return bank
