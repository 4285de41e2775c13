--- The hero's figure on an image of a panel. It wears what the hero wears, and turns under the pointer.
local Classes = require "Config/Classes"
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Inventory = require "Logic/Inventory"
local Notifications = require "Core/Notifications"
local Outfit = require "Logic/Outfit"
local Slots = require "Config/Slots"

local Figure = {}

local PLAYER = 4
local DEGREES_PER_SCREEN_WIDTH = 900

-- The texture has no smoothing of its own, so it is drawn larger than it is shown.
local PIXELS_PER_POINT = 2

function Figure.Attach(panel, path)
  local id, image, area, class = panel.name, panel:Get(path, RawImage), panel:Get(path, UiRect), Classes[Hero.job].id
  local shown

  local function put(slot, item, name, kind, ...)
    if shown[slot] ~= item then
      shown[slot] = item
      Notifications.Send(name, kind, Fields.Join(...))
    end
  end

  local function dress(wings, dragon, look)
    if shown and UIViewUtil.GetUIModelByName(id) then
      for slot, item in pairs(look) do
        put(slot, item, "Player", "UpdatePlayerAvatar", slot, item, id)
      end
      put(Slots.WINGS, wings or 0, "Master", "UpdateMasterUIWing", wings or 0, id)
      put(Slots.DRAGON, dragon or 0, "Master", "UpdateMasterUIDragon", dragon or 0, id)
    end
  end

  local function dressAsHero()
    dress(Inventory.Worn(Slots.WINGS), Inventory.Worn(Slots.DRAGON), Outfit.Look())
  end

  table.insert(panel.endings, Notifications.Listen("SetRawImageTexture", nil, function(body)
    if body[1] == id then
      image.Texture, image.Enabled, shown = body[2], true, { [Slots.WINGS] = 0, [Slots.DRAGON] = 0 }
      dressAsHero()
    end
  end))

  -- Wings and dragon have pools of their own, and would stay on the model in its pool.
  table.insert(panel.endings, function()
    dress(nil, nil, {})
    Notifications.Send("Avatar", "HideModelOnUI", Fields.Join(id, "", "", ""))
  end)
  panel:Listen(Inventory.Changed, dressAsHero)
  panel:OnDrag(path, function(_, way) UIViewUtil.RotateUIModel(id, -way.x / Screen.Width * DEGREES_PER_SCREEN_WIDTH) end)

  local pixels = area.Size * PIXELS_PER_POINT
  Notifications.Send("Avatar", "ShowModelOnUI", Fields.Join(id, class .. "/" .. class .. "Figure", PLAYER, Hero.job, pixels.x, pixels.y))
end

return Figure
