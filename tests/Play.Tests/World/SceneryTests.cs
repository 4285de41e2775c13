/*
 * Sets up short scenes in a running game and reads the node tree: the rain and its grey picture,
 * what stands in the valley after the story, a gate that thins out, and the chapter's panel. Each
 * test builds its own Game from a HeroSetup, whose quest, copy and place choose the scene. It then
 * lets time run before it looks, because the scene changes as the game steps.
 */
using Engine.Interaction;
using Engine.Rendering;

namespace Play.Tests;

public sealed class SceneryTests
{
    private const int NightValley = 3, Robbers = 8, StoryOver = 0;

    [Fact]
    public void The_rain_shows_as_much_as_the_quality_allows()
    {
        using var game = new Game(new HeroSetup { Quest = Robbers, Copy = NightValley });
        game.Run(1);
        var rig = game.Body.rainController!;

        // Quality 2 comes twice: the second time, after 3, shows that ripples, mist and lightning
        // go away again. Each step acts on the state that the one before it left.
        Assert.Equal(["Drops Patter grey", "", "Drops Ripples Mist Lightning Patter grey", "Drops Patter grey"], new[] { 2, 1, 3, 2 }.Select(ShownAt));

        // The clip that this asks for arrives when the rain is over.
        Util.SendNotification("Weather", 3.0, "StartRain");
        Util.SendNotification("Weather", 3.0, "StopRain");
        Util.SendNotification("Weather", 2.0, "StartRain");
        // Quality 3 showed every part above, so an empty text here means that no part is active
        // and the picture has lost its grey.
        Assert.Equal("", ShownAt(3));

        string ShownAt(int quality)
        {
            ManagerUtil.QualityManager!.SetGameQuality(quality);
            game.Run(0.5f);
            Node[] parts = [rig.rain!.Node, rig.rainRipple!.Node, rig.mist!.Node, rig.lightning!, rig.rainAudio!.Node];
            // Grey needs both red and green below 0.9; the leading space parts it from the names.
            string grade = PictureEffects.Of(ManagerUtil.CameraManager!.MainCamera!, new Mood()).ColorFilter is { R: < 0.9f, G: < 0.9f } ? " grey" : "";
            return string.Join(' ', parts.Where(part => part.ActiveInHierarchy).Select(part => part.Name)) + grade;
        }
    }

    [Fact]
    public void After_the_story_the_night_is_dry_and_the_town_has_its_lamps()
    {
        using var game = new Game(new HeroSetup { Quest = StoryOver, Copy = NightValley });
        game.Run(1);
        Assert.False(game.Body.rainController!.rain!.Node.ActiveInHierarchy);
        Assert.False(Node.Find("Season")!.FindChild("DuringStory")!.ActiveSelf);

        game.Go(1);
        Assert.True(Node.Find("Season")!.FindChild("AfterStory")!.ActiveSelf);
    }

    [Fact]
    public void The_gate_thins_out_only_while_it_hides_the_hero()
    {
        using var game = new Game(new HeroSetup { At = (-188, 262) });
        var gate = Node.Find("Gate_01")!.GetComponent<MeshRenderer>()!;
        game.Run(0.5f);
        Assert.All(gate.SharedMaterials, material => Assert.StartsWith("Kit/Thinned", material!.Shader.Name));

        game.Put(-199, 208);
        game.Run(1);
        Assert.DoesNotContain(gate.SharedMaterials, material => material!.Shader.Name.StartsWith("Kit/Thinned"));
    }

    // Its towers are thinned out for who comes from the town, and must not stand in their way unseen.
    [Theory]
    [InlineData(-191)]
    [InlineData(-184.5f)]
    public void Whoever_walks_down_either_side_of_the_street_gets_through_the_gate(float x)
    {
        using var game = new Game(new HeroSetup { At = (x, 262) });
        game.Run(0.5f);
        InputFeed.SetKey(Key.S, true);
        // S stays held, so the hero has to get from Z 262 past 271 in one walk; one caught on a
        // tower lets the wait run out.
        game.RunUntil(() => game.Body.Transform.Position.Z > 271, 4);
        InputFeed.SetKey(Key.S, false);
    }

    [Fact]
    public void A_chapters_name_follows_the_name_of_the_place_and_goes_by_itself()
    {
        using var game = new Game(new HeroSetup { Quest = Robbers });
        game.Run(1);
        Assert.False(Game.Shows("ChapterPanel"));

        game.RunUntil(() => Game.Shows("ChapterPanel"), 6);
        Assert.True(Game.Reads(Game.Sentence("chapter.4.verse")));
        // This wait begins when the panel was first seen, so its result is the time that the panel
        // stayed.
        Assert.InRange(game.RunUntil(() => !Game.Shows("ChapterPanel")), 4, 4.6f);
    }
}
