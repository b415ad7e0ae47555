using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class WaitingSignTests
{
    /// <summary>Nobody is caught under it while it can't see anything.</summary>
    [Fact]
    public void TheGameRestsAsLongAsAnybodyWaits()
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("BeachChapter");
        Scenes.SpinnerView sign = null!;
        game.Do(() => sign = WaitingSign.AddTo(game.Game));
        game.Wait(1);
        var times = new List<double> { game.Game.Clock.Time };
        foreach (var (who, isWaiting) in new[] { ("one", true), ("other", true), ("one", false), ("other", false) })
        {
            game.Do(() => sign.SetVisible(isWaiting, who));
            game.Wait(1);
            if (times.Count == 2) game.Save("waiting-sign");
            times.Add(game.Game.Clock.Time);
        }
        Assert.Equal(times[0], times[3], tolerance: 0.1);
        Assert.InRange(times[4] - times[3], 0.9, 1.1);
    }
}
