-- Keeps every library within reach of "require": the reload empties package.loaded, the standard entries included,
-- and each module is then asked for again.
local loaded, preload, pairs = package.loaded, package.preload, pairs

loaded.ffi = require("ffi")
loaded.lpeg = require("lpeg")

for name, library in pairs(loaded) do
  preload[name] = function() return library end
end

return {}
