namespace Pawnhollow.Tests;

/// <summary>From the title into the first chapter, home again and on, by taps alone.</summary>
public sealed class RoundTripTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void AChildGoesHomeAndFindsEverythingAsItWas()
    {
        string before;
        using (var child = new BeachPlayer(folder, true))
        {
            child.Walk("7,16 8,16 9,17 10,17");
            before = child.Everything;
            child.GoHome();
            Assert.False(child.Game.Game.Clock.IsResting);
            child.Game.Save("home-again");
            child.GoIn();
            Assert.Equal(before, child.Everything);
            child.Walk("11,16 12,16 13,16 14,16");
            child.Game.Press(Key.Escape);
            child.Game.Wait(0.5);
            child.Game.Tap("music");
            before = child.Everything;
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder, true))
        {
            Assert.Equal(before, child.Everything);
            Assert.Equal((0, 1), (child.Game.Game.Sounds.VolumeOf("music"), child.Game.Game.Sounds.VolumeOf("effects")));
            child.Game.ExpectNoFailures();
        }
    }
}
