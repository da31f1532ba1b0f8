-- How errors cross from native code to scripts. Runs first: scripts replace the global "error" later, and what is
-- built here must go on raising.
local failure_mark = ...

local globals, error, next, pcall, select, type, tostring, unpack = _G, error, next, pcall, select, type, tostring, unpack
local getinfo, traceback = debug.getinfo, debug.traceback
local format, gsub, match = string.format, string.gsub, string.match

-- Raises what a failing wrap returned. `position` numbers the argument that did not fit, or is 0. Called by the
-- function that stands around the wrap: level 2 is that function, level 3 the script's line.
local function raise(text, position, name, assigned)
  if assigned and position > 0 then
    text = format("bad value for '%s' (%s)", name, text)
  elseif position > 0 then
    if getinfo(2, "n").namewhat == "method" then position = position - 1 end
    if position == 0 then
      text = format("calling '%s' on bad self (%s)", match(name, "[^.]*$"), text)
    else
      text = format("bad argument #%d to '%s' (%s)", position, name, text)
    end
  end
  error(text, 3)
end

local function finish(...)
  if (...) == failure_mark then
    local _, text, position, name = ...
    raise(text, position, name)
  end
  return ...
end

-- The function that scripts see in place of a wrap. It is a good part of what a call costs, so wraps that always
-- give no result or always one get a shorter one, and so do those that never fail with `safe_count` arguments.
local function guard(wrap, results, safe_count)
  if safe_count then
    return function(...)
      if select("#", ...) == safe_count then return wrap(...) end
      return finish(wrap(...))
    end
  elseif results == 0 then
    return function(...)
      local mark, text, position, name = wrap(...)
      if mark == failure_mark then raise(text, position, name) end
    end
  elseif results == 1 then
    return function(...)
      local result, text, position, name = wrap(...)
      if result == failure_mark then raise(text, position, name) end
      return result
    end
  end
  return function(...)
    return finish(wrap(...))
  end
end

-- A trace for a script's author, to whom this layer is one native function with the name that the script called.
local function script_lines(trace)
  local inner
  trace = gsub(trace, "\n\t%[C%][^\n]*(\n\tnative )", "%1")
  repeat trace, inner = gsub(trace, "\n\tnative [^\n]*(\n\tnative )", "%1") until inner == 0
  trace = gsub(trace, "\n\tnative [^\n]*", function(line)
    local name = match(line, "in function '(%a%w*)'$")
    return name and format("\n\t[C]: in function '%s'", name) or ""
  end)
  return trace
end

-- An error inside this layer's own files, such as a vector plus nil, is one of the script's line that led there. It
-- names no variable: those are this layer's, and the author's line doesn't have them.
local function placed(message)
  local file, text = match(message, "^native ([%w.]+):%d+: (.*)")
  if not text then return message end
  text = gsub(text, "%a+ '[%w_]+' %((a %w+ value)%)", "%1")
  if file == "vectors.lua" then text = gsub(text, "^attempt to index (a %w+ value)", "attempt to use %1 as a vector") end
  local level, place = 3, getinfo(3, "Sl")
  while place and (place.currentline < 0 or match(place.short_src, "^native ")) do
    level = level + 1
    place = getinfo(level, "Sl")
  end
  return place and format("%s:%d: %s", place.short_src, place.currentline, text) or text
end

return {
  failure_mark = failure_mark,
  raise = raise,
  guard = guard,
  script_lines = script_lines,

  -- The error function of every protected call from native code.
  traceback = function(message)
    if type(message) ~= "string" then
      local done, text = pcall(tostring, message)
      message = done and type(text) == "string" and text or "error object is a " .. type(message) .. " value"
    end
    return script_lines(traceback(placed(message), 2))
  end,

  get = function(value, key) return value[key] end,
  set = function(value, key, field) value[key] = field end,
  -- Keys and values in turn, so that native code walks a table that cannot change meanwhile.
  entries = function(source)
    local list, count = {}, 0
    for key, value in next, source do
      list[count + 1], list[count + 2] = key, value
      count = count + 2
    end
    return list
  end,

  -- Fails inside its protected call when the stack has no room for that many values.
  room = function(count) unpack({}, 1, count) end,

  -- The global of the moment, since scripts may replace it.
  text = function(value) return globals.tostring(value) end,
}
