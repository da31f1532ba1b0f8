-- The graphics quality levels. Each place that has water applies the reflection settings itself.
local E = EbonEngine
local saved = require "rules.saved"

local quality = {}

-- "mirror" is the width of a reflection in pixels.
local levels = {
  low = { rate = 30, samples = 1, mirror = 320 },
  medium = { rate = 60, samples = 1, mirror = 640, shadows = true, reflection = true },
  high = { rate = 60, samples = 4, mirror = 640, shadows = true, reflection = true, bloom = true },
}
local applied
local slow_frames = 0 -- rises with each slow frame and falls with each fast one

-- The player's choice. The default is "high", or "medium" on a software renderer.
function quality.name() return levels[saved.quality] and saved.quality or E.SystemInfo.RendersInSoftware and "medium" or "high" end
function quality.level() return levels[quality.name()] end

function quality.apply()
  local level = quality.level()
  if level == applied then return end
  applied = level
  E.Camera.Main.Samples, E.Application.TargetFrameRate = level.samples, level.rate
  local half_size, plain_blur = 0, 0
  ImageEffectManager.BloomEffect(level.bloom or false, half_size, plain_blur, 0.82, 0.4, 1.5, 2)
end

-- Lowers the default from "high" to "medium" when the frame rate stays below 40.
function quality.update(seconds)
  if saved.quality or applied ~= levels.high then return end
  slow_frames = seconds > 1 / 40 and slow_frames + 1 or math.max(0, slow_frames - 1)
  if slow_frames > 60 then saved.quality = "medium" end
end

return quality
