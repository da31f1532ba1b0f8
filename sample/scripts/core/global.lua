-- Run before every other script, and again whenever the scripts are loaded anew.

-- What the log shows of an error: the message, then who called whom.
function traceback(text)
  return debug.traceback(tostring(text), 2)
end

-- Quality levels of the characters' looks, by name.
SkinQualityConfig = {}
