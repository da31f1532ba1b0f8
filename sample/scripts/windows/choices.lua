-- The settings window. It only stores the choices; "game" applies them.
local saved = require "rules.saved"
local quality = require "quality"
local words = require "words"
local dialog = require "windows.dialog"

local choices = require("windows.window").new("choices")
local qualities, languages = { "low", "medium", "high" }, { "en", "zh" }

local function offer(names, choose)
  for _, name in ipairs(names) do choices:on_press(name, function() choose(name) end) end
end

local function mark(names, chosen)
  for _, name in ipairs(names) do choices:mark(name, name == chosen) end
end

function choices.loaded()
  for _, name in ipairs { "music", "sound" } do
    local slider = choices:part(name, "UISlider")
    slider.value = saved[name]
    slider:OnValueChange(function(value) saved[name] = value end)
  end
  offer(qualities, function(name) saved.quality = name end)
  offer(languages, function(language)
    words.speak(language)
    saved.note_change()
  end)
  choices:on_press("anew", function()
    dialog.ask(words.ask_anew, function()
      saved.reset_progress()
      choices:close()
    end)
  end)
end

function choices.show()
  mark(qualities, quality.name())
  mark(languages, words.language)
end

return choices
