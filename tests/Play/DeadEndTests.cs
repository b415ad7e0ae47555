namespace Pawnhollow.Tests;

/// <summary>A designer who changes the beach hears from here whether a child could get stuck.</summary>
public sealed class DeadEndTests
{
    private static readonly string Map = Path.Combine(AppContext.BaseDirectory, "assets", "boards", "beach.tmx");

    [Fact]
    public void FromEverywhereThereIsAWayOn() => Assert.Empty(new BeachWays(TiledMap.Load(Map)).FindDeadEnds());

    [Theory]
    [InlineData("value=\"3 coins\"", "value=\"30 coins\"", "beach/door")]
    [InlineData("class=\"beach/shell\"", "class=\"beach/rock-1\"", "beach/door")]
    [InlineData("class=\"beach/jellyfish\"", "class=\"beach/rock-1\"", "the gate")]
    public void AMapInWhichOneGetsStuckIsFoundOut(string text, string change, string where)
    {
        var map = TiledMap.Parse("beach.tmx", Read("beach.tmx"), Read);
        Assert.Contains(new BeachWays(map).FindDeadEnds(), fault => fault.Contains(where));

        string Read(string file) => File.ReadAllText(Path.Combine(Path.GetDirectoryName(Map)!, file)).Replace(text, change);
    }
}
