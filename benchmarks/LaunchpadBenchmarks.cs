using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of the launchpad with the islands of all games, while another island moves to the centre every second.</summary>
public static class LaunchpadBenchmarks
{
    [Measured("A frame of the launchpad on the processor", 8)]
    public static double OnProcessor() => MovingIslands(null);

    [Measured("A frame of the launchpad in winter on the processor", 8)]
    public static double InWinter()
    {
        using var localServiceHost = new LocalServiceHost();
        return MovingIslands(localServiceHost.Services.Addresses);
    }

    [Measured("A frame of the islands from above on the processor", 12)]
    public static double FromAbove() => Frame(nameof(IslandsOverview));

    [Measured("A frame of the small planet on the processor", 12)]
    public static double SmallPlanet() => Frame(nameof(AppsHub));

    [Measured("Longest frame while all islands come past for the first time, on the processor", 33)]
    public static double FirstRound()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        using var game = Start(new ServiceAddresses(), screen);
        game.Load(nameof(Launchpad));
        game.FrameTime(60);
        var reel = game.Game.Scenes.All<LaunchpadAppReel>().Single();
        var longest = Enumerable.Range(0, 5).Max(_ =>
        {
            game.Game.InMainThread(reel.Right);
            return Enumerable.Range(0, 60).Max(_ => game.FrameTime(1, 0));
        });
        game.Game.Display.Surface = null;
        return longest;
    }

    private static double Frame(string scene)
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        using var game = Start(new ServiceAddresses(), screen);
        game.Game.InMainThread(() =>
        {
            var children = game.Game.Services.Get<IProfileManager>();
            for (var i = 0; i < 4; i++) children.Add(new Profile($"child-{i}", $"Child {i}"));
        });
        game.Load(scene);
        var time = game.FrameTime();
        game.Game.Display.Surface = null;
        return time;
    }

    private static double MovingIslands(ServiceAddresses? winter)
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        using var game = Start(winter ?? new ServiceAddresses(), screen);
        if (winter is not null)
        {
            Task? season = null;
            game.Game.InMainThread(() => season = game.Game.Services.Get<RemoteContent>().Load());
            while (!season!.IsCompleted) game.Game.Step(1.0 / 60);
        }
        game.Load(nameof(Launchpad));
        var reel = game.Game.Scenes.All<LaunchpadAppReel>().Single();
        game.Game.InMainThread(() => _ = reel.Run(async () =>
        {
            while (true)
            {
                await RealSeconds(1);
                reel.Right();
            }
        }));
        var time = game.FrameTime();
        if (winter is not null && game.Game.Services.Get<LaunchpadLook>().Animation is null) throw new InvalidOperationException("It is no winter.");
        game.Game.Display.Surface = null;
        return time;
    }

    private static BenchmarkGame Start(ServiceAddresses addresses, ISurface screen)
    {
        var game = new BenchmarkGame(game => game.Services.Bind(addresses), AllContent.Install,
            game => game.Services.Bind(new SharedLoginSettings(game.Settings.DataFolder)), FamilyProduct.Install);
        game.Game.Display.Surface = screen;
        return game;
    }
}
