-- Every word that the player reads, in his language: that of his machine until he chooses one, and English where the
-- game does not speak it.
local device = YDevice.GetInstance()
local languages = { en = require "words.en", zh = require "words.zh" }

local words = {}
local spoken = languages[device:getLocalLanguage()] or languages.en

-- The client keeps the choice, so that the loading view knows it too.
function words.speak(language)
  spoken = languages[language]
  device:saveLanguage(language)
end

function words.name_of(keepsake) return spoken.keepsake:format(spoken.materials[keepsake.material.name], spoken.things[keepsake.thing]) end

return setmetatable(words, { __index = function(_, name) return spoken[name] end })
