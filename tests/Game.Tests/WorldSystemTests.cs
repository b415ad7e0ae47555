using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>A player moves from part to part of a world, and continues where it stopped.</summary>
public sealed class WorldSystemTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void WorldSystem_continues_at_reached_chunk_after_restart()
    {
        using (var game = Start())
        {
            Continue(game);
            Assert.Equal("Stretch 0", game.Game.Scenes.Active!.Name);
            var first = game.Game.Scenes.Active.Services.Get<WorldContext>();
            game.Wait(0.5);
            Assert.InRange(first.ElapsedTime, 0.4f, 0.7f);
            Enter(game, game.Game.Scenes.Active.Find<BoardWorldTransitioner>()!);
            game.Until(() => game.Game.Scenes.Active?.Name == "Stretch 1");
            Assert.Equal(1, first.FinishedCount);
            Assert.Throws<ArgumentException>(() => game.RunOnMainThread(() => _ = Worlds(game).LoadWorld(Worlds(game).Worlds[0], 1)));
            Assert.Equal("CurrentWorld Story Index 1", Worlds(game).ToString());
            game.ExpectNoFailures();
        }
        using (var game = Start())
        {
            Continue(game);
            Assert.Equal("Stretch 1", game.Game.Scenes.Active!.Name);
            game.ExpectNoFailures();
        }
        // A later version of the game has fewer parts.
        using (var game = Start(1))
        {
            Continue(game);
            Assert.Equal("Stretch 0", game.Game.Scenes.Active!.Name);
            Assert.Contains("1 Story", Assert.Single(game.Failures));
            // The counters of the first visit continue.
            var first = game.Game.Scenes.Active.Services.Get<WorldContext>();
            Assert.Equal((2, 1), (first.OpenCount, first.FinishedCount));
            Assert.InRange(first.ElapsedTime, 0.4f, 1);
        }
    }

    /// <summary>The player can continue whatever the adults answer, and also if they can't be asked.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void World_transition_waits_for_rate_app_request(bool asks, bool fails)
    {
        var shop = new AppShop(asks);
        using var game = Start(2, shop);
        Continue(game);
        var end = new BoardWorldTransitionerTriggeringRateApp();
        game.RunOnMainThread(() => game.Game.Scenes.Active!.Add(new GameObject("End", end)));
        Enter(game, end);
        game.Wait(0.5);
        if (asks) Assert.Equal("Stretch 0", game.Game.Scenes.Active!.Name);
        game.RunOnMainThread(() => shop.Answer(fails));
        game.Until(() => game.Game.Scenes.Active?.Name == "Stretch 1");
        Assert.Equal(fails ? ["The shop is shut."] : [], game.Failures.Select(failure => failure.Split('\n')[0].Split(": ")[^1]));
    }

    private static void Enter(TestGame game, BoardWorldTransitioner way)
    {
        var scene = game.Game.Scenes.Active!;
        game.RunToEnd(() => way.OnEnter(scene.Find<BoardPiece>()!, scene.Find<Board>()!));
    }

    private static WorldSystem Worlds(TestGame game) => game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<WorldSystem>();

    private static void Continue(TestGame game)
    {
        game.Load(nameof(ProfileContext));
        game.RunToEnd(() => Worlds(game).Continue().Loaded());
    }

    private TestGame Start(int parts = 2, IRateApp? shop = null)
    {
        var story = new World("Story", [.. Enumerable.Range(0, parts).Select(part => new World.Chunk(new SceneField($"Stretch {part}")))]);
        return new TestGame(folder, AllContent.Install, game =>
        {
            game.Services.Unbind<WorldSettings>();
            game.Services.Bind(new WorldSettings(story));
            if (shop is not null) game.Services.Bind(shop).As<IRateApp>();
            for (var part = 0; part < parts; part++)
            {
                var scene = new Stretch(story, part);
                game.Content.Add<SceneTemplate>($"Stretch {part}", scene);
            }
        });
    }

    private sealed class AppShop(bool asks) : IRateApp
    {
        private readonly TaskCompletionSource<bool> answer = new();

        public bool IsRequestRateAppEnabled => asks;

        public Task<bool> RequestRateApp() => answer.Task;

        public void Answer(bool fails)
        {
            if (fails) answer.SetException(new InvalidOperationException("The shop is shut."));
            else answer.SetResult(true);
        }
    }

    private sealed class Stretch(World world, int number) : SceneTemplate
    {
        public override void Install(Container services)
        {
            WorldContext.Install(services, world, number);
            services.Bind(new SaveSystem());
            services.Bind<SaveSerializer>().As<ISaveSerializer>();
            services.Bind(new SaveSystemSettings { AutoSavePolicy = AutoSavePolicy.OnDestroy });
        }

        public override void Build(Scene scene)
        {
            scene.Add(new GameObject("Saves", scene.Services.Get<SaveSystem>()));
            scene.Add(new GameObject("World", scene.Services.Get<WorldContext>(), new Saver($"{world}/{number}")));
            scene.Add(new GameObject("Board", new Board()));
            scene.Add(new GameObject("King", new BoardPiece()));
            scene.Add(new GameObject("End", new BoardWorldTransitioner()));
        }
    }
}
