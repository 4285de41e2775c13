-- The scripts' share of the frame: three events, and routines that wait across frames.
local host, shared = ...

local Event = {}
Event.__index = Event

-- The list is replaced and never edited, so handlers may come and go while it is walked.
function Event:Add(handler)
  if not self.members[handler] then
    self.members[handler] = true
    self.handlers = { unpack(self.handlers) }
    table.insert(self.handlers, handler)
  end
end

function Event:Remove(handler)
  self.members[handler] = nil
  local others = {}
  for _, other in ipairs(self.handlers) do
    others[#others + 1] = self.members[other] and other
  end
  self.handlers = others
end

local function newEvent()
  return setmetatable({ handlers = {}, members = {} }, Event)
end

--- Handlers get the scaled and the unscaled seconds of the step.
Looper = { Frame = newEvent(), LateFrame = newEvent(), FixedStep = newEvent() }

Routine = {}
local running, sleepers, spare = {}, {}, {}

local function settle(routine, ok, problem)
  if not ok then
    host.report(debug.traceback(routine, tostring(problem)))
  end
  if coroutine.status(routine) == "dead" then
    running[routine] = nil
  else
    sleepers[#sleepers + 1] = routine
  end
end

--- Runs the function up to its first wait, and returns what Stop takes.
function Routine.Start(body, ...)
  local routine = coroutine.create(body)
  running[routine] = true
  settle(routine, coroutine.resume(routine, ...))
  return routine
end

function Routine.Stop(routine)
  if routine then
    running[routine] = nil
  end
end

--- Returns the scaled and the unscaled seconds of that frame.
function Routine.NextFrame()
  if not coroutine.running() then
    error("only a routine can wait: see Routine.Start", 2)
  end
  return coroutine.yield()
end

--- Scaled seconds.
function Routine.Wait(seconds)
  repeat
    seconds = seconds - Routine.NextFrame()
  until seconds <= 0
end

--- For what must go on while the game is slowed or paused: menus, the network.
function Routine.WaitUnscaled(seconds)
  repeat
    seconds = seconds - select(2, Routine.NextFrame())
  until seconds <= 0
end

function Routine.WaitUntil(condition)
  while not condition() do
    Routine.NextFrame()
  end
end

-- Routines that frame handlers start in this tick have their next step in the next one.
local function wake(due, delta, unscaledDelta)
  for i = 1, #due do
    local routine = due[i]
    due[i] = nil
    if running[routine] then
      settle(routine, coroutine.resume(routine, delta, unscaledDelta))
    end
  end
end

local function raise(event, delta, unscaledDelta)
  for _, handler in ipairs(event.handlers) do
    if event.members[handler] then
      local ok, problem = xpcall(handler, shared.traceback, delta, unscaledDelta)
      if not ok then
        host.report(problem)
      end
    end
  end
end

local events = { [0] = Looper.Frame, Looper.LateFrame, Looper.FixedStep }

function shared.tick(kind, delta, unscaledDelta)
  if events[kind] ~= Looper.Frame then
    return raise(events[kind], delta, unscaledDelta)
  end
  sleepers, spare = spare, sleepers
  raise(Looper.Frame, delta, unscaledDelta)
  wake(spare, delta, unscaledDelta)
end
