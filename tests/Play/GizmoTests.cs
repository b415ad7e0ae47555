using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

public sealed class GizmoTests
{
    [Fact]
    public void BoardGizmos_highlight_walkable_cells()
    {
        using var game = new TestGame(AllContent.Install, AllGalleries.Install);
        var scene = game.Load(nameof(FirstBoards));
        game.Wait(0.5);
        using var before = game.TakeSnapshot();
        game.RunOnMainThread(() => BoardGizmos.ShowOn(scene));
        game.Step();
        using var after = game.TakeSnapshot();
        game.SavePicture("gizmos");
        // An empty cell turns green, the sea beside the board doesn't.
        Assert.True(after[520, 530].Red < before[520, 530].Red - 40);
        Assert.InRange(Math.Abs(after[100, 200].Green - before[100, 200].Green), 0, 6);
        game.ExpectNoFailures();
    }
}
