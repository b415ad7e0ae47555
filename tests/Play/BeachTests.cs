using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The first chapter, played by taps.</summary>
public sealed class BeachTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly BoardPiece king;
    private readonly LeaderModeRules world;

    public BeachTests()
    {
        var scene = game.Load(new BeachChapter());
        king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        world = scene.Find<LeaderModeRules>()!;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_octopus_pool_is_crossed_and_plays_its_tune()
    {
        game.Wait(1);
        game.Save("beach-1");
        Walk("7,16 8,16 8,15 9,14 10,14 11,15 11,16 10,17 9,17");
        game.Save("beach-1-tune");
        Assert.Equal(["octopus-1"], game.Heard.Where(name => name.Contains("octopus")).Take(1).Select(name => name.Split('/')[^1]));
        game.Wait(2);
        game.Save("beach-1-played");
        Walk("10,17 11,16 12,16");
        game.Save("beach-1-shell");
        Walk("13,16 14,16");
        game.Wait(1);
        game.Save("beach-2");
        game.ExpectNoFailures();
    }

    [Fact]
    public void Sleepers_wake_and_a_crab_pinches()
    {
        Start("14,16");
        Walk("15,16 16,17 17,16");
        game.Save("beach-2-sleeper");
        Film("2-wake", "18,16", 8, 0.2);
        Walk("19,16 20,16 21,16 22,16 23,16");
        game.Wait(1);
        game.Save("beach-3");
        Walk("24,16 25,16");
        Film("3-pinch", "26,15", 12, 0.15);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Urchins()
    {
        Start("26,10");
        game.Wait(1);
        game.Save("beach-4");
        Film("4-boo", "25,9", 12, 0.15);
        Walk("25,9 24,8 23,8 22,8 21,8 20,8 19,9");
        game.ExpectNoFailures();
    }

    private void Start(string place)
    {
        game.Do(() =>
        {
            king.Thing.WorldPosition = At(place).Centre;
            king.UpdateCellFromPosition();
        });
        game.Wait(0.5);
    }

    /// <summary>Taps and saves what follows as a row of pictures.</summary>
    private void Film(string name, string place, int count, double every)
    {
        game.Tap(At(place));
        for (var i = 0; i < count; i++)
        {
            game.Save($"film-{name}-{i:00}");
            game.Wait(every);
        }
        game.Until(() => world.PlayerTurn);
    }

    /// <summary>Places are those of the map: columns and rows from its upper left corner.</summary>
    private void Walk(string way)
    {
        foreach (var place in way.Split(' '))
        {
            var cell = At(place);
            game.Until(() => world.PlayerTurn);
            game.Tap(cell);
            game.Until(() => king.Cell == cell && world.PlayerTurn, what: $"the king at {place}");
        }
    }

    private static Cell At(string place) => new(int.Parse(place.Split(',')[0]), 19 - int.Parse(place.Split(',')[1]));
}
