-- How a failing wrap becomes a Lua error. An error must not unwind through a native frame, so a wrap catches its exception and
-- keeps the message (LuaError.cs). Its only result is then `failed`, a value that scripts cannot make. The Lua function that called
-- the wrap, one of the guards below or of classes.lua, notices it and calls `raise`.
local failed, take_failure = ...

local globals, error, next, pcall, select, type, tostring, unpack = _G, error, next, pcall, select, type, tostring, unpack
local getinfo, traceback = debug.getinfo, debug.traceback
local format, gsub, match = string.format, string.gsub, string.match

-- Raises the kept message at the script's line: level 2 is the guard, level 3 the script. `position` is that of a bad argument, or 0.
local function raise()
  local text, position, name, takes_no_object = take_failure()
  local has_colon = getinfo(2, "n").namewhat == "method"
  if has_colon and takes_no_object then text = format("%s: write %s(...) with a dot", text, name) end
  if position > 0 then
    if has_colon then position = position - 1 end
    if position == 0 then
      text = format("calling '%s' on bad self (%s)", match(name, "[^.]*$"), text)
    else
      text = format("bad argument #%d to '%s' (%s)", position, name, text)
    end
  end
  error(text, 3)
end

local function finish(...)
  if (...) == failed then raise() end
  return ...
end

-- Returns the guard function that scripts call in place of a wrap. It is a large share of a call's cost, so there are cheaper
-- forms for wraps with zero or one result, and for those that never fail with `safe_count` arguments.
local function guard(wrap, results, safe_count)
  if safe_count then
    return function(...)
      if select("#", ...) == safe_count then return wrap(...) end
      return finish(wrap(...))
    end
  elseif results == 0 then
    return function(...)
      if wrap(...) == failed then raise() end
    end
  elseif results == 1 then
    return function(...)
      local result = wrap(...)
      if result == failed then raise() end
      return result
    end
  end
  return function(...)
    return finish(wrap(...))
  end
end

-- Collapses the binding layer's frames in a traceback into one native function, named as the script called it.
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

-- The innermost frame of a script, in the given coroutine or in the running one.
local function script_frame(thread)
  local level = 0
  while true do
    local frame
    if thread then frame = getinfo(thread, level, "Sl") else frame = getinfo(level, "Sl") end
    if not frame or frame.currentline > 0 and not match(frame.short_src, "^native ") then return frame end
    level = level + 1
  end
end

local function at_script_line(text, thread)
  local place = script_frame(thread)
  return place and format("%s:%d: %s", place.short_src, place.currentline, text) or text
end

-- Attributes an error in the binding layer's files, such as a vector plus nil, to the calling script's line. Variable names are
-- removed, since they are the layer's and not the script's. `thread` is the coroutine that the error has ended, if any.
local function placed(message, thread)
  if type(message) ~= "string" then return message end
  local file, text = match(message, "^native ([%w.]+):%d+: (.*)")
  if not text then return message end
  text = gsub(text, "%a+ '[%w_]+' %((a %w+ value)%)", "%1")
  if file == "vectors.lua" then text = gsub(text, "^attempt to index (a %w+ value)", "attempt to use %1 as a vector") end
  return at_script_line(text, thread)
end

return {
  failed = failed,
  raise = raise,
  guard = guard,
  script_lines = script_lines,
  placed = placed,
  at_script_line = at_script_line,

  -- The message handler of every protected call from native code.
  traceback = function(message)
    if type(message) ~= "string" then
      local done, text = pcall(tostring, message)
      message = done and type(text) == "string" and text or "error object is a " .. type(message) .. " value"
    end
    return script_lines(traceback(placed(message), 2))
  end,

  get = function(value, key) return value[key] end,
  set = function(value, key, field) value[key] = field end,
  -- A snapshot of alternating keys and values, which native code can iterate safely.
  entries = function(source)
    local list, count = {}, 0
    for key, value in next, source do
      list[count + 1], list[count + 2] = key, value
      count = count + 2
    end
    return list
  end,

  -- Grows the stack by that many values, or raises an error inside the protected call.
  room = function(count) unpack({}, 1, count) end,

  -- Looks up tostring on each call, since scripts may replace it.
  text = function(value) return globals.tostring(value) end,
}
