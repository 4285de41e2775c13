/*
 * Fights a boss in a running game and follows the music by the name of the clip in the sound
 * manager's source.
 */
using Engine.Audio;
using Engine.Interaction;

namespace Play.Tests.World;

public sealed class MusicTests
{
    private const int Chief = 109;

    private static string? Piece => ManagerUtil.SoundManager?.GetComponent<SoundSource>()?.Clip?.Name;

    [Fact]
    public void On_an_open_map_a_boss_has_music_of_its_own_while_it_is_fought()
    {
        using var game = new Game(new HeroSetup { Quest = 9, Copy = 3, At = (-257, 144) });
        game.Settle();
        game.RunUntil(() => Piece == "Night");
        game.Press(Key.J);
        game.RunUntil(() => Piece == "Boss");

        var room = game.OnServer.Room;
        // Taking the boss out of the server's room ends the fight without a win.
        room.Remove(room.Objects.OfType<Server.Monster>().Single(monster => monster.RowId == Chief));
        game.RunUntil(() => Piece == "Night");
    }
}
