/*
 * Plays three minutes with 24 travellers and compares, frame by frame, what the client shows of
 * those in sight with what the server knows. Compare names the first difference it finds, and the
 * test remembers for each traveller the last frame without one. A difference that lasts a full
 * second becomes a fault. Cut links and a change of place disturb the play, and while they are
 * being mended the memory is cleared.
 */
using Client.Entities;
using Client.Players;
using Server;
using Body = Client.Players.Player;
using Traveller = Server.Player;

namespace Play.Tests.People;

public sealed class TravellersInSightTests
{
    private const int Town = 1, Valley = 3, Weapon = 14, Clothes = 12;

    private static PlayerProxy Players => ProxyUtil.PlayerProxy!;

    /// <summary>Two dozen who come and go, ride, fight and change clothes, while the link breaks every 20 s.</summary>
    [Fact]
    public void Nobody_looks_otherwise_than_the_server_knows_for_longer_than_a_second()
    {
        using var game = new Game(new HeroSetup { Quest = 0, Copy = Town }, server: options => options with { Travellers = 24 }) { Delay = 0.05f };
        var (right, faults, bodies) = (new Dictionary<int, (Body Body, int Frame)>(), new List<string>(), 0);
        for (int frame = 1; frame <= 180 * game.FrameRate; frame++)
        {
            game.Step();
            if (frame % (20 * game.FrameRate) == 0)
            {
                game.CutLink();
            }
            else if (frame % (70 * game.FrameRate) == 0)
            {
                game.Go(game.OnServer.Room.Copy.ID == Town ? Valley : Town);
            }

            if (!game.IsInPlay || ManagerUtil.GameStateManager!.getCurState() == GameState.ReconnectState)
            {
                // After a break everybody counts as new and gets a fresh second.
                right.Clear();
                continue;
            }

            foreach (var traveller in game.OnServer.InSight.OfType<Traveller>())
            {
                if (Players.GetPlayer(traveller.Id) is not { } body)
                {
                    continue;
                }

                // Another body under the same id is new as well: its predecessor's record says
                // nothing about it.
                bool isNew = !right.TryGetValue(traveller.Id, out var last) || last.Body != body;
                bodies += isNew ? 1 : 0;
                string fault = Compare(traveller, body);
                if (isNew || fault == "")
                {
                    right[traveller.Id] = (body, frame);
                }
                else if (frame - last.Frame == game.FrameRate)
                {
                    // Equality notes a lasting fault once: at 30 frames a second, one last right
                    // at frame 100 is noted at 130. Only an empty answer renews the record, so
                    // half a second of wrong clothes followed by half a second of a wrong weapon
                    // also counts.
                    faults.Add($"{frame / game.FrameRate} s: {traveller.Hero.Name}'s {fault}");
                }
            }
        }

        Assert.Empty(faults);
        // Guards against a pass with hardly anybody seen; 24 travellers reach this number only if
        // many get a body more than once.
        Assert.True(bodies > 40);
    }

    // On screen one walks a little behind what the server has, or a leg ahead of it, and ends a skill before it walks on.
    private static string Compare(Traveller traveller, Body body)
    {
        var (hero, looks) = (traveller.Hero, ProxyUtil.AvatarProxy!);
        // Festive clothes hide the ordinary ones, and 0 stands for neither.
        int clothes = (hero.WornIn(Slots.Festive) ?? hero.WornIn(Clothes))?.Id ?? 0;
        bool isBusy = Players.GetPlayerCtrl(traveller.Id)!.IsCurState(PlayerState.COMBAT_SKILL);
        // Height is left out, and during a skill the place isn't judged at all.
        float metresOff = isBusy ? 0 : (body.Transform.Position - traveller.Position).Flat.Length();
        return metresOff > (traveller.HasStopped ? 0.5f : 6) ? "place"
            : looks.GetAvatarClothID(body.Node.InstanceId) != clothes ? "clothes"
            : looks.GetAvatarWeaponID(body.Node.InstanceId) != (hero.WornIn(Weapon)?.Id ?? 0) ? "weapon"
            : looks.GetWingGO(traveller.Id) is null != hero.WornIn(Slots.Wings) is null ? "wings"
            : (body.MountTF is null ? 0 : body.MountID) != (traveller.Ridden?.Id ?? 0) ? "mount"
            : body.PlayerBasicInfo!.IsDead != traveller.IsDead ? "life"
            : "";
    }
}
