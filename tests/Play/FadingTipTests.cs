namespace Pawnhollow.Tests;

/// <summary>Of a tree whose foot lies behind the paper in front one sees a good part or nothing: a mere tip would seem to lie on the bar.</summary>
public sealed class FadingTipTests
{
    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void NoTipOfSceneryPeepsOutOverTheBar(string chapter)
    {
        using var child = Guidebook.All[chapter].Open();
        var horizon = child.Scene.Services.Get<Horizon>();
        Sprite[] scenery = [.. child.Scene.All<FadingTip>().Select(one => one.Thing.FindBelow<Sprite>()!)];
        var seen = 0;
        foreach (var start in Guidebook.All[chapter].Starts.Split(' '))
        {
            child.Begin(start);
            child.Game.Wait(2);
            var front = horizon.Front!.Value;
            foreach (var one in scenery)
            {
                if (one.Thing.WorldPosition.Y > front) Assert.Equal(1, one.Opacity);
                else if (one.WorldBounds.Bottom < front + 0.2f) Assert.Equal(0, one.Opacity);
                else continue;
                seen++;
            }
        }
        Assert.NotEqual(0, seen);
    }
}
