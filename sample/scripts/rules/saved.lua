-- The player's settings and progress, saved between runs. Scripts read and set it like any table.
local cookies = CookieManagerSpace.CookieManager.sharedCookieManager()
cookies:CreateCookie("ferry", nil) -- loads the saved values into Cookies.ferry
local kept = Cookies.ferry

math.randomseed(os.time() + EbonEngine.Time.RealNow * 1e6)

local saved, changed = {}, false

-- The number by which other players know this one.
function saved.draw_traveller() return math.random(100, 999) end

-- "heard" counts the lines that the ferryman has spoken in this chapter. "quality" is nil until the player chooses one or a slow machine lowers it.
local function default_settings() return { music = 0.5, sound = 0.5, lamps = true, outfit = "111", traveller = saved.draw_traveller() } end
local function default_progress() return { hour = "dusk", light = 0, bag = {}, chapter = 1, heard = 0, progress = 0 } end

for _, first in ipairs { default_settings(), default_progress() } do
  for name, value in pairs(first) do
    if type(kept[name]) ~= type(value) then kept[name] = value end
  end
end

function saved.reset_progress()
  for name, value in pairs(default_progress()) do saved[name] = value end
end

-- Call this after changing a nested table, which is not detected automatically.
function saved.note_change() changed = true end

-- Call once per frame. Returns true when something has changed.
function saved.store()
  if not changed then return false end
  changed = false
  cookies:WriteSingleCookie("ferry", "ferry", nil)
  return true
end

return setmetatable(saved, {
  __index = kept,
  __newindex = function(_, name, value)
    changed = changed or kept[name] ~= value
    kept[name] = value
  end,
})
