--- How the interface moves. Each function waits until its motion is over, so it is called from a routine.
local Motion = { OPEN = 0.18, CLOSE = 0.12, BAR = 0.25, SCENE = 0.6 }

local WINDOW_STARTS_AT = 0.96

-- A frame that loading has made long must not swallow the whole motion.
local LONGEST_STEP = 1 / 25

--- Calls step with the share of the way, from 0 to 1, easing out. Slow motion of the game does not count.
function Motion.Run(seconds, step)
  local passed = 0
  while passed < seconds do
    step(1 - (1 - passed / seconds) ^ 2)
    passed = passed + math.min(select(2, Routine.NextFrame()), LONGEST_STEP)
  end
  step(1)
end

--- Calls step with a value that swings between -1 and 1, until the routine is stopped.
function Motion.Swing(seconds, step)
  local passed = 0
  while true do
    step(math.sin(passed / seconds * 2 * math.pi))
    passed = passed + select(2, Routine.NextFrame())
  end
end

function Motion.Fade(group, to, seconds)
  local from = group.Alpha
  Motion.Run(seconds, function(share)
    group.Alpha = from + (to - from) * share
  end)
end

--- Opens (to 1) or closes (to 0) a panel: all of it fades, and its window, if it has one, grows or shrinks a little.
function Motion.Reveal(group, window, to)
  local from = group.Alpha
  Motion.Run(to > 0 and Motion.OPEN or Motion.CLOSE, function(share)
    group.Alpha = from + (to - from) * share
    if window then
      local scale = WINDOW_STARTS_AT + (1 - WINDOW_STARTS_AT) * group.Alpha
      window.Transform.LocalScale = Vector3(scale, scale, 1)
    end
  end)
end

return Motion
