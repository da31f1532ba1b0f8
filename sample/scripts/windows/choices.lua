-- The settings. They are only noted here; "game" lets them take effect.
local saved = require "rules.saved"
local words = require "words"
local color = require "color"
local dialog = require "windows.dialog"

local choices = require("windows.window").new("choices")
local qualities, languages = { "low", "medium", "high" }, { "en", "zh" }
local paper, ink = color "f2ebd9", color "2b2e40"

local function offer(names, choose)
  for _, name in ipairs(names) do choices:on_press(name, function() choose(name) end) end
end

local function mark(names, chosen)
  for _, name in ipairs(names) do
    local button = choices:part(name, "UIButton")
    button.normalSprite = name == chosen and "stroke" or "outline"
    button.label.color = name == chosen and paper or ink
  end
end

function choices.loaded()
  for _, name in ipairs { "music", "sound" } do
    local slider = choices:part(name, "UISlider")
    slider.value = saved[name]
    slider:OnValueChange(function(value) saved[name] = value end)
  end
  offer(qualities, function(quality) saved.quality = quality end)
  offer(languages, function(language)
    words.speak(language)
    saved.note_change()
  end)
  choices:on_press("anew", function()
    dialog.ask(words.ask_anew, function()
      saved.begin_anew()
      choices:close()
    end)
  end)
end

function choices.show()
  mark(qualities, saved.quality or "high")
  mark(languages, words.language)
end

return choices
