-- What the player has chosen, and how many lanterns there have been: kept from one run to the next.
local store = CookieManagerSpace.CookieManager.sharedCookieManager()
store:CreateCookie("ferry", nil) -- reads the last run's choices into Cookies.ferry

local first = { hour = "dusk", language = "zh", sound = true, lamps = true, lanterns = 0 }
local settings = {}

function settings.keep(name, value)
  Cookies.ferry[name] = value
  store:WriteSingleCookie("ferry", "ferry", nil)
end

return setmetatable(settings, {
  __index = function(_, name)
    local kept = Cookies.ferry[name]
    if kept == nil then return first[name] end
    return kept
  end,
})
