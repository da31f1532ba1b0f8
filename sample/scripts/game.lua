-- The ferry at the foot of the mountains: who tells whom.
local place = require "place"
local view = require "view"
local hours = require "hours"
local lanterns = require "lanterns"
local fireflies = require "fireflies"
local river = require "river"
local signs = require "signs"
local hands = require "hands"
local settings = require "settings"
local windows = require "windows"
local words = require "words"

local game = {}

local function show_signs()
  signs.show(settings.language, settings.lanterns)
end

-- A touch on the water sets a lantern afloat; one on a lantern lets it rise; one on the pavilion lights its lamps.
local function touch(thing, point)
  if thing == place.pavilion then
    settings.keep("lamps", not settings.lamps)
    place.light(settings.lamps)
  elseif thing then
    lanterns.release(thing)
  elseif point then
    settings.keep("lanterns", settings.lanterns + 1)
    river.send(point.x, point.z)
    show_signs()
  end
end

local function next_hour()
  settings.keep("hour", hours.pass())
  fireflies.show(settings.hour)
end

local function change_language()
  settings.keep("language", settings.language == "zh" and "en" or "zh")
  show_signs()
end

local function change_sound()
  settings.keep("sound", not settings.sound)
  place.sound(settings.sound)
end

local keys = { space = next_hour, l = change_language, m = change_sound }

UIButton.onPlayDefaultSound = place.chime
windows.describe("menu", { choices = function() windows.open("choices") end })
windows.describe("choices", {
  language = change_language,
  sound = change_sound,
  hour = next_hour,
  close = function() windows.close("choices") end,
}, function()
  local now = words[settings.language].choices
  return { title = now.title, language = now.language, sound = settings.sound and now.quiet or now.loud, hour = now.hour }
end)

function game.start()
  place.build()
  place.update()
  place.light(settings.lamps)
  place.sound(settings.sound)
  view.open()
  signs.hang()
  show_signs()
  hours.begin(settings.hour)
  lanterns.begin(48)
  fireflies.begin()
  fireflies.show(settings.hour)
  hands.listen(touch, view.turn, keys)
  river.listen(lanterns.set)
  windows.open("menu")
  print("[game]", "started")
end

function game.update(seconds)
  hands.update()
  river.update()
  hours.update(seconds)
  place.update()
  lanterns.update(seconds)
  view.update(seconds)
  signs.update(seconds)
end

function game.stop()
  river.leave()
  print("[game]", "stopped after " .. settings.lanterns .. " lanterns")
end

return game
