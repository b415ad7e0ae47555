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
