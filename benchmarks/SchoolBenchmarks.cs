using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of a school with many pupils.</summary>
public static class SchoolBenchmarks
{
    private const int Children = 200;

    [Measured("A frame while a list of 200 children scrolls", 8)]
    public static double Scrolling()
    {
        using var game = new BenchmarkGame(game => new BackendInstaller(null).Install(game.Services), AllContent.Install, SchoolProduct.Install,
            AllowManyProfiles);
        using var screen = new MemoryScreen(game.Game.Display.Size);
        game.Game.Display.Surface = screen;
        game.Load(nameof(MainMenu));
        game.Game.InMainThread(() =>
        {
            var children = game.Game.Services.Get<IProfileManager>();
            for (var i = 0; i < Children; i++) children.Add(new Profile($"child-{i}", $"Child {i}"));
            _ = game.Game.Services.Get<Screens>().Show(new ProfileManagement());
        });
        for (var i = 0; i < 60; i++) game.Game.Step(1.0 / 60);
        var list = game.Game.Scenes.All<ScrollArea>().Single(area => area.Content.GameObject.Name == "Rows");
        var frames = 0;
        game.Game.InMainThread(() => _ = list.Run(async () =>
        {
            while (true)
            {
                list.Position = frames++ % 400 / 400f;
                await Waiting.Frame();
            }
        }));
        var time = game.FrameTime();
        game.Game.Display.Surface = null;
        return time;
    }

    private static void AllowManyProfiles(Game game)
    {
        game.Services.Unbind<IProfileManager>();
        game.Services.Bind<IProfileManager>().From(new ProfileManager(Children));
    }
}
