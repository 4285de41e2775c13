/*
 * Checks the login and character selection scenes: what they reset, how models and camera reach
 * the stage, and when the selection screen opens. Some tests make whole changes with Enter; others
 * build a SelectCharacterScene and call its steps themselves, to bring about late, repeated or
 * missing models. Results are read from the scene's nodes, from Requests and from the messages in
 * Client.ToLua.
 */
using Client.World;
using Engine.Content;

namespace Client.Tests.World;

public sealed class DoorSceneTests(ScenePackage package) : SceneTest(package)
{
    /// <summary>
    /// Keeps the order of sending, so a test can compare a whole sequence of resets and loading
    /// requests at once.
    /// </summary>
    private IEnumerable<string> Requests =>
        Client.Notifications.Where(sent => sent.Name is "StartUp" or "Loading" or "Memory").Select(sent => sent.Type!);

    [Fact]
    public void The_first_way_in_resets_nothing_and_leaves_four_hidden_models_on_the_stage()
    {
        Enter<LoginScene>();
        Assert.Equal(["ClearMemory"], Requests);
        Enter<SelectCharacterScene>();

        var stage = (SelectCharacterScene)Changer.CurScene!;
        var models = ScenePackage.Classes.Select(name => stage.GetCharacterGO(name + "Demo")!).ToList();
        Assert.All(models, model => Assert.Equal(("SelectCharacterContainer", false), (model.Parent!.Name, model.ActiveSelf)));
        // Only the second model's place and size are compared, so this depends on the order of
        // ScenePackage.Classes.
        Assert.Equal((new(-22.8f, 25.07f, 3.48f), new Vector3(1.6f)), (models[1].Transform.LocalPosition, models[1].Transform.LocalScale));
        Assert.Equal("CharacterCamera", stage.MainCamera!.Name);
        Assert.Same(stage.MainCamera, Assert.Single(Scenes.FindAll<InputManager>()).MainCamera);
        Assert.Equal(["ClearMemory", "PopLoadingPanel"], Requests);
        Assert.Equal([new Sent("PushSelectCharacter", null, null)], Client.ToLua);
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void Coming_back_from_a_map_resets_the_game_on_the_stage_and_again_at_the_login()
    {
        Faults.Expect("_reporter is null.");
        Enter<Hub>();
        Enter<SelectCharacterScene>();
        Enter<LoginScene>();

        // The first three requests belong to entering the selection, the other four to the login.
        // The two resets also differ in Lua: GameRevert carries null the first time and true at
        // the login.
        Assert.Equal(["Dispose", "Revert", "PopLoadingPanel", "ClearMemory", "Dispose", "Revert", "PopLoadingPanel"], Requests);
        Assert.Equal(
            [
                new("GameMain", null, "GameDispose"), new("GameMain", null, "GameRevert"), new("PushSelectCharacter", null, null),
                new("SceneDispose", null, null), new("GameMain", null, "GameDispose"), new Sent("GameMain", true, "GameRevert"),
            ],
            Client.ToLua);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void The_screen_opens_once_with_a_late_fourth_model_unless_the_stage_was_left(bool left, int openings)
    {
        var stage = new SelectCharacterScene();
        // Job 3 is delivered twice, so there are four arrivals but only three different jobs.
        // Counting arrivals would open the screen too early.
        foreach (int job in new[] { 1, 2, 3, 3 })
        {
            stage.LoadCharacterPrefabDone(new Template(Node.CreateDormant("Model")) { Name = $"Model{job}" }, job);
        }

        ((BasicScene)stage).FinishToChangeScene();
        Client.Host.Run(3);
        Assert.Empty(Client.ToLua);
        if (left)
        {
            stage.Dispose();
        }

        // The fourth job completes the set. On a stage that was disposed it must neither open the
        // screen nor be kept, so GetCharacterGO finds nothing.
        stage.LoadCharacterPrefabDone(new Template(Node.CreateDormant("Late")) { Name = "Late" }, 4);
        Assert.Equal(openings, Client.ToLua.Count(sent => sent.Name == "PushSelectCharacter"));
        Assert.Equal(left, stage.GetCharacterGO("Late") is null);
    }

    [Fact]
    public void Models_that_never_come_do_not_keep_the_screen_shut()
    {
        Faults.Expect("has not arrived within 30 s", "cannot start a routine");
        // An inactive node cannot start routines, so the models asked for never arrive and only
        // the time limit can end the wait.
        Resources.Node.SetActive(false);
        new SelectCharacterScene().LoadCharacters();

        // Runs one second past the limit, in frames of a whole second to keep the number of steps
        // small.
        Client.Host.Run(LoadTimeout.Seconds + 1, frame: 1);
        Assert.Equal(["PopLoadingPanel"], Requests);
        Client.AssertLogged("prefab is null.");
    }

    [Fact]
    public void A_stage_without_its_camera_says_so_and_stops()
    {
        // Both character containers are present, so the camera is the only thing the scene reports
        // as missing.
        var container = new Node("ModelContainer");
        Array.ForEach(["SelectCharacterContainer", "CreateCharacterContainer"], name => _ = new Node(name, container));

        new SelectCharacterScene().SceneLoaded();
        Client.Host.Run(1);
        Faults.AssertSingle("characterCameraTF is null. modelContainer:ModelContainer");
        Assert.Empty(Client.ToLua);
    }
}
