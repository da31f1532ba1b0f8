-- Wraps coroutines and tracebacks. Coroutines that resume each other endlessly get an error instead of overflowing the native
-- stack. A traceback requested by native code includes the lines of the calling coroutine.
local errors = ...
local script_lines, placed = errors.script_lines, errors.placed

local error, select, type = error, select, type
local create, resume, running = coroutine.create, coroutine.resume, coroutine.running
local gsub, sub, traceback = string.gsub, string.sub, debug.traceback

local most = 1000
local dead, endless = "cannot resume dead coroutine", "stack overflow: coroutines resume each other without end"

-- The nesting depth of resumes, and the innermost coroutine.
local depth, current = 0, nil

local function leave(outer, co, done, ...)
  depth, current = depth - 1, outer
  if not done then return false, placed((...), co) end
  return true, ...
end

function coroutine.resume(co, ...)
  if type(co) ~= "thread" then error("bad argument #1 to 'resume' (coroutine expected)", 2) end
  if depth == most then return false, endless end
  local outer = current
  depth, current = depth + 1, co
  return leave(outer, co, resume(co, ...))
end

local resume_inside = coroutine.resume

local function results(done, ...)
  if done then return ... end
  local problem = ...
  error(problem, (problem == dead or problem == endless) and 3 or 0)
end

function coroutine.wrap(body)
  local co = create(body)
  return function(...)
    return results(resume_inside(co, ...))
  end
end

function debug.traceback(...)
  local first, message, level = ...
  if type(first) == "thread" then return script_lines(traceback(...)) end
  local count = select("#", ...)
  if count > 0 and type(first) ~= "string" and type(first) ~= "number" then return first end
  local text = traceback(first or "", (message or 1) + 1)
  if count == 0 then text = sub(text, 2) end
  if current and running() ~= current then
    -- Insert the coroutine's frames where it was resumed, skipping its first frame, the native function.
    text = gsub(text, "\n\tnative coroutines%.lua:[^\n]*", function() return sub(traceback(current, "", 1), 18) end, 1)
  end
  return script_lines(text)
end

return {}
