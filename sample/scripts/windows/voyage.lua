-- The cutscene's black bars and subtitles. A touch calls "on_skip".
local words = require "words"

local voyage = require("windows.window").new("voyage")

function voyage.loaded() UIEventListener.Get(voyage:part "skip").on_click = function() voyage.on_skip() end end

function voyage.say(line)
  voyage:write("speech", words.crossing[line])
  voyage:part("speech", "UILabel").alpha = 0
  TweenAlpha.Begin(voyage:part "speech", 0.4, 1)
end

return voyage
