--- The art kit's icons and pieces, by the names of their files. They are loaded once and stay.
local Icons = {}
local BUNDLES = { "Icons", "Kit" }
local sprites = {}

function Icons.Load(done)
  local missing = #BUNDLES
  for _, bundle in ipairs(BUNDLES) do
    LuaHelper.GetResManager():LoadAtlas("UI", bundle, bundle, function(loaded)
      for _, sprite in ipairs(loaded) do
        sprites[sprite.Name] = sprite
      end
      missing = missing - 1
      if missing == 0 then
        done()
      end
    end)
  end
end

function Icons.Show(image, name)
  image.Sprite = sprites[name] or error(("there is no icon '%s'"):format(name), 2)
end

return Icons
