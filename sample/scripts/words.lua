-- All texts in the player's language: the system's until the player chooses one, with English as the fallback.
local device = YDevice.GetInstance()
local languages = { en = require "words.en", zh = require "words.zh" }

local words = {}
local spoken = languages[device:getLocalLanguage()] or languages.en

-- The client stores the choice, so that the loading view uses it too.
function words.speak(language)
  spoken = languages[language]
  device:saveLanguage(language)
end

function words.name_of(keepsake) return spoken.keepsake:format(spoken.materials[keepsake.material.name], spoken.things[keepsake.thing]) end

return setmetatable(words, { __index = function(_, name) return spoken[name] end })
