-- Binary records: pack(format, values...), unpack(format, text [, position]), size(format).
--
--   <  >        little or big endian from here on (little at the start)
--   !  !n       align numbers to their size, to at most n bytes (8)
--   b B  h H  l L    signed and unsigned integers of 1, 2 and 8 bytes
--   i I  in In  integers of 4 or n bytes            T    an unsigned integer of 8 bytes
--   f  d        floating-point numbers of 4 and 8 bytes
--   s           text up to a zero byte
--   cn          text of n bytes; c0 packs the whole text, and unpacks as many bytes as the number before it says
--   x           one byte of padding                 (spaces are ignored)
--
-- unpack also gives the position after the last byte read. Whole numbers are exact up to 2^53.
local ffi = require("ffi")
local error, tonumber, type, unpack = error, tonumber, type, unpack
local byte, char, find, match = string.byte, string.char, string.find, string.match
local rep, reverse, sub = string.rep, string.reverse, string.sub
local floor, min, format, concat = math.floor, math.min, string.format, table.concat

local float, double = ffi.new("float[1]"), ffi.new("double[1]")
local sizes = { b = 1, B = 1, h = 2, H = 2, i = 4, I = 4, l = 8, L = 8, T = 8, f = 4, d = 8 }

-- Walks a format and calls `field(letter, size, padding, little)` for each value, where `offset()` tells where it starts.
local function walk(layout, offset, field)
  local little, alignment, at = true, 1, 1
  while at <= #layout do
    local letter, digits = match(layout, "^(.)(%d*)", at)
    at = at + 1 + #digits
    if letter == "<" then little = true
    elseif letter == ">" then little = false
    elseif letter == "!" then alignment = tonumber(digits) or 8
    elseif letter == "c" then field(letter, tonumber(digits) or 1, 0, little)
    elseif letter == "x" or letter == "s" then field(letter, 1, 0, little)
    elseif sizes[letter] then
      local size = (letter == "i" or letter == "I") and tonumber(digits) or sizes[letter]
      if size < 1 or size > 8 then error(format("integers have 1 to 8 bytes, not %d", size), 3) end
      local unit = min(size, alignment)
      field(letter, size, alignment > 1 and -offset() % unit or 0, little)
    elseif letter ~= " " then
      error(format("invalid format letter '%s'", letter), 3)
    end
  end
end

local function integer_bytes(value, size, little)
  value = value < 0 and -floor(-value) or floor(value)
  local bytes = {}
  for i = 1, size do
    bytes[little and i or size + 1 - i] = char(value % 256)
    value = floor(value / 256)
  end
  return concat(bytes)
end

local function integer_value(text, size, little, signed)
  -- A negative number is read through its complement, which keeps small ones of 8 bytes exact.
  local negative = signed and byte(text, little and size or 1) > 127
  local value = 0
  for i = 1, size do
    local digit = byte(text, little and size + 1 - i or i)
    value = value * 256 + (negative and 255 - digit or digit)
  end
  return negative and -value - 1 or value
end

local struct = {}

function struct.pack(layout, ...)
  local parts, length, taken = {}, 0, 0
  local arguments = { ... }
  local function next_value(kind)
    taken = taken + 1
    local value = arguments[taken]
    if kind == "number" then value = tonumber(value) elseif type(value) == "number" then value = value .. "" end
    if type(value) ~= kind then error(format("bad argument #%d to 'pack' (%s expected)", taken + 1, kind), 5) end
    return value
  end
  walk(layout, function() return length end, function(letter, size, padding, little)
    local part
    if letter == "x" then part = "\0"
    elseif letter == "s" then part = next_value("string") .. "\0"
    elseif letter == "c" then
      part = next_value("string")
      if size > 0 then
        if #part < size then error(format("bad argument #%d to 'pack' (text of %d bytes expected)", taken + 1, size), 4) end
        part = sub(part, 1, size)
      end
    elseif letter == "f" or letter == "d" then
      local box = letter == "f" and float or double
      box[0] = next_value("number")
      part = ffi.string(box, size)
      if not little then part = reverse(part) end
    else
      part = integer_bytes(next_value("number"), size, little)
    end
    parts[#parts + 1] = rep("\0", padding) .. part
    length = length + padding + #part
  end)
  return concat(parts)
end

function struct.unpack(layout, text, position)
  position = position or 1
  local values, count = {}, 0
  walk(layout, function() return position - 1 end, function(letter, size, padding, little)
    position = position + padding
    if letter == "s" then
      local stop = find(text, "\0", position, true)
      if not stop then error("unfinished text in data", 4) end
      size = stop - position + 1
    elseif letter == "c" and size == 0 then
      size = values[count]
      if type(size) ~= "number" or size < 0 then error("'c0' needs a length before it", 4) end
      count = count - 1
    end
    if position + size - 1 > #text then error("data string too short", 4) end
    local part = sub(text, position, position + size - 1)
    position = position + size
    if letter == "x" then return end
    count = count + 1
    if letter == "s" then values[count] = sub(part, 1, -2)
    elseif letter == "c" then values[count] = part
    elseif letter == "f" or letter == "d" then
      local box = letter == "f" and float or double
      ffi.copy(box, little and part or reverse(part), size)
      values[count] = box[0]
    else
      values[count] = integer_value(part, size, little, find("bhil", letter, 1, true) ~= nil)
    end
  end)
  values[count + 1] = position
  return unpack(values, 1, count + 1)
end

-- The bytes that a format takes; text without a fixed length has no size.
function struct.size(layout)
  local length = 0
  walk(layout, function() return length end, function(letter, size, padding)
    if letter == "s" or letter == "c" and size == 0 then error("variable-size format in 'size'", 4) end
    length = length + padding + size
  end)
  return length
end

package.loaded.struct = struct
return struct
