using Engine.Pooling;

namespace Fixtures;

// What can be portrayed.
internal sealed partial class Portrait
{
    // The features keep their state in locals, to which only the functions that use them lead.
    private const string StateOfScripts = """
        local lines, modules, seen = {}, {}, {}
        for _, module in pairs(package.loaded) do modules[module] = true end

        local function note(place, value)
          if type(value) == "thread" and coroutine.status(value) == "dead" then value = nil end
          if type(value) ~= "table" then
            lines[place] = type(value):find "^[bns]" and tostring(value) or type(value)
          elseif not modules[value] and not seen[value] then
            seen[value] = true
            for key, entry in pairs(value) do note(place .. "." .. tostring(key), entry) end
          end
        end

        local function search(place, value)
          if type(value) ~= "function" then
            note(place, value)
          elseif not seen[value] then
            seen[value] = true
            for i = 1, debug.getinfo(value, "u").nups do
              local name, used = debug.getupvalue(value, i)
              search(place:match "^[^.]+" .. "." .. name, used)
            end
          end
        end

        for _, name in ipairs(require("Config/Features").logic) do
          for key, value in pairs(require("Logic/" .. name)) do search(name .. "." .. key, value) end
        end

        local text = {}
        for place, value in pairs(lines) do table.insert(text, place .. "=" .. value) end
        return table.concat(text, "\1")
        """;

    /// <summary>Of a node with all that hangs on it.</summary>
    public static Portrait Of(Node subject)
    {
        var portrait = new Portrait(subject);
        portrait.Draw(subject, "");
        return portrait;
    }

    /// <summary>Of what the client keeps beside the bodies: its models, managers, timers and listeners, the scripts' state, the hero's target, the bars, and what is out of the pools.</summary>
    public static Portrait OfClient()
    {
        var portrait = new Portrait(null);
        foreach (var model in typeof(ProxyUtil).GetProperties().Where(property => property.PropertyType.Namespace != typeof(Client.Net.NetProxy).Namespace))
        {
            portrait.DrawInside(model.GetValue(null)!, model.Name);
        }

        // Of loaded bundles it is known how often they were asked for.
        foreach (var manager in AppFacade.Instance.GameMainGO!.GetComponentsInChildren<Manager>().Where(manager => manager is not (TimerManager or ResourceManager)))
        {
            portrait.DrawInside(manager, manager.GetType().Name);
        }

        foreach (string[] line in ((string)LuaManager.State!.DoString(StateOfScripts)!).Split('\u0001').Select(line => line.Split('=', 2)))
        {
            portrait.Note(portrait.FreePlace(portrait.TextOf(line[0])), line[1]);
        }

        portrait.NoteTimers(ManagerUtil.TimerManager!.Timers);
        portrait.Draw(Messenger.EventDict, "Listeners");
        portrait.Note("Target", ProxyUtil.MasterProxy!.MasterCtrl!.SkillTrackedTarget);
        portrait.Note("BossHealthBar", Node.Find("BossHealthBar"));
        foreach (var pool in Pools.Names.SelectMany(name => Pools.Find(name)!.TemplatePools).Where(pool => pool.InstanceCount > pool.IdleCount))
        {
            portrait.Note($"InUse.{pool.Pool.PoolName}.{pool.Template.Name}", pool.InstanceCount - pool.IdleCount);
        }

        return portrait;
    }

    /// <summary>Of what the server keeps: its rules, its players, and what stands in its rooms.</summary>
    public static Portrait OfServer(Server.World world)
    {
        var portrait = new Portrait(null) { _now = world.Now };

        // Whatever is a rule listens.
        var listeners = OwnFieldsOf(typeof(Server.WorldEvents)).SelectMany(moment => ((Delegate?)moment.GetValue(world.Events))?.GetInvocationList() ?? []);
        foreach (object rule in listeners.Select(listener => listener.Target).OfType<object>().Distinct())
        {
            portrait.Draw(rule, portrait.FreePlace(rule.GetType().Name));
        }

        foreach (var player in world.Players)
        {
            portrait.DrawInside(player, player.Hero.Name);
        }

        foreach (var room in world.Rooms.All)
        {
            string place = $"Room {room.Copy.ID}";
            portrait.Draw(room.Run, $"{place}.Run");
            foreach (var thing in room.Objects.Union(room.Players))
            {
                portrait.FreePlace($"{place}/{portrait.TextOf(thing)}");
            }
        }

        return portrait;
    }
}
