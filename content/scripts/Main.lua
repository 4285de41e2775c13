--- The host calls this once, before it runs Logic/Game and Logic/Net/Network.
function Main()
  math.randomseed(os.time())

  -- A misspelt global fails where it stands, and not as a nil somewhere else.
  setmetatable(_G, {
    __index = function(_, name)
      error(("there is no global '%s'"):format(name), 2)
    end,
  })
end
