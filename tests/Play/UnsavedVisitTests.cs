using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class UnsavedVisitTests
{
    [Fact]
    public void AChildPlaysWhereNothingCanBeWrittenAndIsToldSoOnce()
    {
        var file = Path.GetTempFileName();
        using (var child = new BeachPlayer(Path.Combine(file, "Pawnhollow"), true))
        {
            var screens = child.Game.Game.Services.Get<Screens>();
            child.Game.Until(() => screens.Open.Count > 0);
            Assert.IsType<SandCrown>(Assert.Single(screens.Open));
            foreach (var picture in Enumerable.Range(1, 5))
            {
                child.Game.Wait(0.9);
                child.Game.Save($"unsaved-visit-{picture}");
            }
            child.Game.Tap("go on");
            child.Game.Wait(1);
            child.Walk("9,16 10,16 11,17 12,17");
            var before = child.Everything;
            child.GoHome();
            child.GoIn();
            child.Game.Wait(5);
            Assert.Equal((before, 0), (child.Everything, screens.Open.Count));
            child.Game.ExpectNoFailures();
        }
        File.Delete(file);
    }
}
