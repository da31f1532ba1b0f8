-- Protocol buffers: load(descriptor set), encode(message type, table), decode(message type, bytes).
--
-- Message types are named with their package, with or without a leading point. A message is a table by field names;
-- repeated fields are sequences, maps are tables by key, bytes and text are strings, 64-bit numbers are exact up to
-- 2^53. Enumeration values are given as names or numbers and read as names, or as numbers where there is no name.
-- Absent fields stay nil.
local ffi, bit = require("ffi"), require("bit")
local error, pcall, ipairs, pairs, tonumber, tostring, type = error, pcall, ipairs, pairs, tonumber, tostring, type
local byte, char, format, sub = string.byte, string.char, string.format, string.sub
local floor, concat = math.floor, table.concat

local messages, enumerations = {}, {}
local codecs = {} -- by field; they hold other messages, so each load empties them

---------------------------------------------------------------------------------------------------- wire format
local VARINT, FIXED64, BYTES, FIXED32 = 0, 1, 2, 5

-- Every reader is bounded by the end of its message.
local function read_varint(data, at, stop)
  local value, scale = 0, 1
  for _ = 1, 10 do
    if at > stop then error("message ends inside a number", 0) end
    local digit = byte(data, at)
    at = at + 1
    value = value + digit % 128 * scale
    if digit < 128 then return value, at end
    scale = scale * 128
  end
  error("number of more than 10 bytes", 0)
end

-- Negative numbers are 64-bit two's complement, which a double cannot hold, so decode with 64-bit integers.
local function read_signed(data, at, stop)
  local value, shift = 0LL, 0
  for _ = 1, 10 do
    if at > stop then error("message ends inside a number", 0) end
    local digit = byte(data, at)
    at = at + 1
    value = bit.bor(value, bit.lshift(bit.band(digit, 127) + 0LL, shift))
    if digit < 128 then return tonumber(value), at end
    shift = shift + 7
  end
  error("number of more than 10 bytes", 0)
end

local function write_varint(value)
  if value < 128 and value >= 0 then return char(value) end
  local bytes, rest = {}, ffi.cast("uint64_t", ffi.cast("int64_t", value))
  if value >= 2 ^ 63 then rest = ffi.cast("uint64_t", value) end
  repeat
    local digit = tonumber(rest % 128)
    rest = rest / 128
    bytes[#bytes + 1] = char(rest > 0 and digit + 128 or digit)
  until rest == 0
  return concat(bytes)
end

local function fixed(kind, size)
  local box = ffi.new(kind .. "[1]")
  return {
    wire = size == 4 and FIXED32 or FIXED64,
    read = function(data, at, stop)
      if at + size - 1 > stop then error("message ends inside a number", 0) end
      ffi.copy(box, sub(data, at, at + size - 1), size)
      return tonumber(box[0]), at + size
    end,
    write = function(value) box[0] = value return ffi.string(box, size) end,
  }
end

local function varint(read, write) return { wire = VARINT, read = read, write = write or write_varint } end

local function read_zigzag(data, at, stop)
  local value
  value, at = read_varint(data, at, stop)
  return value % 2 == 0 and value / 2 or -(value + 1) / 2, at
end

local function read_text(data, at, stop)
  local length
  length, at = read_varint(data, at, stop)
  if length > stop - at + 1 then error("message ends inside a field", 0) end
  return sub(data, at, at + length - 1), at + length
end

local function write_text(value) return write_varint(#value) .. value end
local text = { wire = BYTES, read = read_text, write = write_text }

-- By the descriptor's type numbers; 11 (message) and 14 (enumeration) are made per field.
local scalars = {
  [1] = fixed("double", 8), [2] = fixed("float", 4), [3] = varint(read_signed), [4] = varint(read_varint), [5] = varint(read_signed),
  [6] = fixed("uint64_t", 8), [7] = fixed("uint32_t", 4),
  [8] = varint(function(data, at, stop)
    local value
    value, at = read_varint(data, at, stop)
    return value ~= 0, at
  end, function(value) return value and "\1" or "\0" end),
  [9] = text, [12] = text, [13] = varint(read_varint),
  [15] = fixed("int32_t", 4), [16] = fixed("int64_t", 8),
  [17] = varint(read_zigzag, function(value) return write_varint(value < 0 and -value * 2 - 1 or value * 2) end),
}
scalars[18] = scalars[17]

local function skip(data, at, stop, wire)
  if wire == VARINT then
    local _, after = read_varint(data, at, stop)
    return after
  elseif wire == BYTES then
    local length, after = read_varint(data, at, stop)
    at = after + length
  elseif wire == FIXED64 or wire == FIXED32 then
    at = at + (wire == FIXED64 and 8 or 4)
  else
    error(format("unknown wire type %d", wire), 0)
  end
  if at > stop + 1 then error("message ends inside a field", 0) end
  return at
end

---------------------------------------------------------------------------------------------------- messages
local decode_range, encode_message

-- How the values of a field are read and written.
local function codec_of(field)
  local codec = scalars[field.type]
  if codec then return codec end
  if field.type == 14 then
    local names = enumerations[field.type_name]
    if not names then error(format("enumeration %s is not loaded", field.type_name), 0) end
    return varint(function(data, at, stop)
      local value
      value, at = read_signed(data, at, stop)
      return names.by_number[value] or value, at
    end, function(value)
      local number = names.by_name[value] or tonumber(value)
      if not number then error(format("%s has no value %s", field.type_name, tostring(value)), 0) end
      return write_varint(number)
    end)
  end
  local message = messages[field.type_name]
  if not message then error(format("message %s is not loaded", tostring(field.type_name)), 0) end
  return {
    wire = BYTES,
    message = message,
    read = function(data, at, stop)
      local length
      length, at = read_varint(data, at, stop)
      if length > stop - at + 1 then error("message ends inside a field", 0) end
      return decode_range(message, data, at, at + length - 1), at + length
    end,
    write = function(value) return write_text(encode_message(message, value)) end,
  }
end

local function codec(field)
  local found = codecs[field]
  if not found then
    found = codec_of(field)
    codecs[field] = found
  end
  return found
end

function decode_range(message, data, at, stop)
  local result = {}
  while at <= stop do
    local tag
    tag, at = read_varint(data, at, stop)
    local field, wire = message.by_number[floor(tag / 8)], tag % 8
    local kind = field and codec(field)
    if not field or wire ~= kind.wire and not (field.repeated and wire == BYTES) then
      at = skip(data, at, stop, wire)
    elseif wire ~= kind.wire then
      -- Packed numbers.
      local length
      length, at = read_varint(data, at, stop)
      local last = at + length - 1
      if last > stop then error("message ends inside a field", 0) end
      local list = result[field.name] or {}
      result[field.name] = list
      while at <= last do list[#list + 1], at = kind.read(data, at, last) end
    else
      local value
      value, at = kind.read(data, at, stop)
      if not field.repeated then result[field.name] = value
      else
        local list = result[field.name] or {}
        result[field.name] = list
        if kind.message and kind.message.is_map then list[value.key] = value.value
        else list[#list + 1] = value end
      end
    end
  end
  if message.is_map then
    -- Servers leave out a key or value that is 0, false or empty.
    for _, field in ipairs(message.fields) do
      if result[field.name] == nil then result[field.name] = codec(field).read("\0\0\0\0\0\0\0\0", 1, 8) end
    end
  end
  return result
end

function encode_message(message, value)
  if type(value) ~= "table" then error(format("%s: a table is expected, not a %s", message.name, type(value)), 0) end
  local parts = {}
  for _, field in ipairs(message.fields) do
    local given = value[field.name]
    if given ~= nil then
      local kind = codec(field)
      local tag = write_varint(field.number * 8 + kind.wire)
      local function add(one)
        local done, bytes = pcall(kind.write, one)
        if not done then error(format("%s.%s: %s", message.name, field.name, tostring(bytes)), 0) end
        parts[#parts + 1] = tag .. bytes
      end
      if not field.repeated then add(given)
      elseif kind.message and kind.message.is_map then
        for key, entry in pairs(given) do add({ key = key, value = entry }) end
      elseif field.packed then
        local packed = {}
        for i, one in ipairs(given) do packed[i] = kind.write(one) end
        if #packed > 0 then parts[#parts + 1] = write_varint(field.number * 8 + BYTES) .. write_text(concat(packed)) end
      else
        for _, one in ipairs(given) do add(one) end
      end
    end
  end
  return concat(parts)
end

---------------------------------------------------------------------------------------------------- descriptors
-- The messages that describe messages, as far as they are used here, in the form that `load` builds itself. Only their names
-- have no leading point, so that a game's message with the name "message" does not replace one of them.
local function describe(name, fields)
  local message = { name = name, fields = fields, by_number = {} }
  for _, field in ipairs(fields) do message.by_number[field.number] = field end
  messages[name] = message
end

local function one(name, number, kind, type_name) return { name = name, number = number, type = kind, type_name = type_name } end
local function many(name, number, kind, type_name)
  return { name = name, number = number, type = kind, type_name = type_name, repeated = true }
end

describe("set", { many("file", 1, 11, "file") })
describe("file", { one("package", 2, 9), many("message", 4, 11, "message"), many("enum", 5, 11, "enum"), one("syntax", 12, 9) })
describe("message", {
  one("name", 1, 9), many("field", 2, 11, "field"), many("nested", 3, 11, "message"), many("enum", 4, 11, "enum"),
  one("options", 7, 11, "options"),
})
describe("field", {
  one("name", 1, 9), one("number", 3, 5), one("label", 4, 5), one("type", 5, 5), one("type_name", 6, 9), one("options", 8, 11, "field_options"),
})
describe("field_options", { one("packed", 2, 8) })
describe("options", { one("map_entry", 7, 8) })
describe("enum", { one("name", 1, 9), many("value", 2, 11, "enum_value") })
describe("enum_value", { one("name", 1, 9), one("number", 2, 5) })

local function add_enumeration(scope, source)
  local names = { by_name = {}, by_number = {} }
  for _, value in ipairs(source.value or {}) do
    names.by_name[value.name] = value.number or 0
    names.by_number[value.number or 0] = names.by_number[value.number or 0] or value.name
  end
  enumerations[scope .. "." .. source.name] = names
end

local function add_message(scope, source, packs)
  local name = scope .. "." .. source.name
  local fields = {}
  for i, field in ipairs(source.field or {}) do
    local options = field.options or {}
    local packed = options.packed
    if packed == nil then packed = packs end
    local is_number = field.type ~= 9 and field.type ~= 11 and field.type ~= 12
    fields[i] = {
      name = field.name, number = field.number, type = field.type, type_name = field.type_name,
      repeated = field.label == 3, packed = is_number and packed,
    }
  end
  describe(name, fields)
  messages[name].is_map = source.options and source.options.map_entry
  for _, nested in ipairs(source.nested or {}) do add_message(name, nested, packs) end
  for _, nested in ipairs(source.enum or {}) do add_enumeration(name, nested) end
end

local function find_message(name)
  return messages[sub(name, 1, 1) == "." and name or "." .. name] or error(format("message %s is not loaded", name), 3)
end

-- Call as a tail call: errors then name the script's line, whatever depth they come from.
local function protected(work, ...)
  local done, result = pcall(work, ...)
  if not done then error(result, 2) end
  return result
end

local function load(bytes)
  local set = decode_range(messages.set, bytes, 1, #bytes)
  codecs = {}
  for _, file in ipairs(set.file or {}) do
    local scope = file.package and "." .. file.package or ""
    for _, source in ipairs(file.enum or {}) do add_enumeration(scope, source) end
    for _, source in ipairs(file.message or {}) do add_message(scope, source, file.syntax == "proto3") end
  end
  return true
end

local pb = {}

-- Takes the bytes of a FileDescriptorSet, as the protocol compiler writes it.
function pb.load(bytes) return protected(load, bytes) end
function pb.encode(name, value) return protected(encode_message, find_message(name), value) end
function pb.decode(name, bytes) return protected(decode_range, find_message(name), bytes, 1, #bytes) end

package.loaded.pb = pb
return pb
