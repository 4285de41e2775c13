--- Has the camera look ahead: to where the hero runs, and to the cart that they escort. Towards the camera one sees
--- only a few steps of the ground, and the buttons lie over them; away from it one sees far enough.
local Hero = require "Logic/Hero"
local World = require "Logic/World"

local View = {}

local METRES_TOWARDS_CAMERA, METRES_ASIDE, METRES_FOR_CART = 3.5, 1.5, 5
local SETTLING_SECONDS = 0.4

-- Metres a second. Slower is no run, and faster no way of walking.
local SLOWEST, FASTEST = 2, 25

local rig, usual, stood, way, shown

local function wish(position, seconds)
  local right = rig.Transform.Right
  local towards = Vector3(right.z, 0, -right.x)
  local step, aside, metres = position - stood, 0, 0
  local pace = step:Length() / seconds
  if pace > SLOWEST and pace < FASTEST then
    local direction = step / step:Length()
    aside, metres = direction:Dot(right) * METRES_ASIDE, math.max(direction:Dot(towards) * METRES_TOWARDS_CAMERA, 0)
  end
  if HeroView.Cart ~= 0 then
    local cart = (CharacterView.Position(HeroView.Cart) - position):Dot(towards)
    metres = math.max(metres, math.min(cart, METRES_FOR_CART))
  end
  return right * aside + towards * metres
end

-- In two steps, so that the view sets off as gently as it arrives.
local function watch(seconds)
  local position = Hero.Position()
  if rig and position and seconds > 0 then
    local share = 1 - math.exp(-seconds / SETTLING_SECONDS)
    way = way:Lerp(wish(position, seconds), share)
    shown = shown:Lerp(way, share)
    stood, rig.targetOffset = position, usual + shown
  end
end

local function onEntered()
  rig, stood = CameraUtil.FollowRig, Hero.Position()
  usual, way, shown = rig.targetOffset, Vector3(0, 0, 0), Vector3(0, 0, 0)
end

function View.Reset()
  rig = nil
end

function View.Start()
  World.Entered:Listen(onEntered)
  World.Left:Listen(View.Reset)
  Looper.Frame:Add(watch)
end

return View
