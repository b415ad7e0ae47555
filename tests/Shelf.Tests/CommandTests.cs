namespace Pawnhollow.Tests;

public sealed class CommandTests
{
    [Fact]
    public void ACommandIsDoneWhenItsSceneIsThere()
    {
        using var game = new TestGame(game => game.Content.Add<SceneTemplate>("Beach", new Beach()));
        List<float> progress = [];
        var load = new LoadSceneCommand("Beach");
        game.Game.Services.Inject(load);
        game.Play(() => load.Execute(progress: new Listener(progress.Add)));
        Assert.NotNull(game.Game.Scenes.Find("Beach"));
        Assert.Equal(1, progress[^1]);
        Assert.ThrowsAny<OperationCanceledException>(() => game.Play(() => load.Execute(new CancellationToken(true))));
        // One that stands in settings gets what it needs when somebody asks for it.
        game.Game.Services.Bind(new DebugLogCommand("hello", "king", LogKind.Warning)).As<ICommand>().Injected();
        Assert.True(game.Game.Services.Get<ICommand>().Execute().IsCompletedSuccessfully);
        Assert.Contains(new LogEntry(LogKind.Warning, "hello (king)"), game.Lines);
    }

    [Fact]
    public void RoutinesHandValuesOn()
    {
        using var game = new TestGame();
        game.Play(game.Add(new ScTest()).Prout);
        Assert.Equal(["START", "0", "1", "4", "9", "FINISH", "END"], game.Lines.Select(line => line.Message).SkipWhile(line => line != "START"));
    }

    private sealed class Beach : SceneTemplate
    {
        public override void Build(Scene scene)
        {
        }
    }
}
