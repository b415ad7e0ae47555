namespace Pawnhollow.Tests;

public sealed class CommandTests
{
    [Fact]
    public void LoadSceneCommand_completes_when_scene_is_loaded()
    {
        using var game = new TestGame(game => game.Content.Add<SceneTemplate>("Beach", new Beach()));
        List<float> progress = [];
        var load = new LoadSceneCommand("Beach");
        game.Game.Services.Inject(load);
        game.RunToEnd(() => load.Execute(progress: new ProgressRecorder(progress.Add)));
        Assert.NotNull(game.Game.Scenes.Find("Beach"));
        Assert.Equal(1, progress[^1]);
        Assert.ThrowsAny<OperationCanceledException>(() => game.RunToEnd(() => load.Execute(new CancellationToken(true))));
        var message = new DebugLogCommand("hello", "king", LogKind.Warning);
        game.Game.Services.Inject(message);
        Assert.True(message.Execute().IsCompletedSuccessfully);
        Assert.Contains(new LogEntry(LogKind.Warning, "hello (king)"), game.Lines);
    }

    [Fact]
    public void UICompatibilityManager_runs_commands_around_open_modals()
    {
        using var game = new TestGame();
        var manager = new UICompatibilityManager(Say("before"), Say("after"));
        game.RunToEnd(() => Task.WhenAll(manager.ShowUIModal("a"), manager.ShowUIModal("b"), manager.ShowUIModal("a")));
        Assert.Equal(["a", "b"], manager.Sources);
        game.RunToEnd(() => manager.CloseUIModal("a"));
        game.RunToEnd(() => manager.CloseUIModal("c"));
        Assert.Equal(["before"], Said());
        game.RunToEnd(() => manager.CloseUIModal("b"));
        Assert.Equal(["before", "after"], Said());

        ICommand Say(string text)
        {
            var command = new DebugLogCommand(text);
            game.Game.Services.Inject(command);
            return command;
        }

        IEnumerable<string> Said() => game.Lines.Select(line => line.Message).Where(line => line is "before" or "after");
    }

    [Fact]
    public void Routines_return_values_to_each_other()
    {
        using var game = new TestGame();
        game.RunToEnd(game.Add(new ScTest()).LogSquares);
        Assert.Equal(["START", "0", "1", "4", "9", "FINISH", "END"], game.Lines.Select(line => line.Message).SkipWhile(line => line != "START"));
    }

    private sealed class Beach : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }
}
