--- The sprites of the bundle UI/Icons, by name. They are loaded once and stay.
local Icons = {}
local sprites = {}

function Icons.Load(done)
  LuaHelper.GetResManager():LoadAtlas("UI", "Icons", "Icons", function(loaded)
    for _, sprite in ipairs(loaded) do
      sprites[sprite.Name] = sprite
    end
    done()
  end)
end

function Icons.Show(image, name)
  image.Sprite = sprites[name] or error(("there is no icon '%s'"):format(name), 2)
end

return Icons
