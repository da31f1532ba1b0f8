-- Parses a colour from six or eight hex digits, as written in the palette and in layouts.
return function(digits)
  local function part(at) return (tonumber(digits:sub(at, at + 1), 16) or 255) / 255 end
  return Color.New(part(1), part(3), part(5), part(7))
end
