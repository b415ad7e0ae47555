using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class WorldMapTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_map_opens_where_the_child_is_and_can_be_pushed_to_its_edges()
    {
        var scene = game.Load(nameof(FirstMap));
        game.Wait(1);
        var (camera, king) = (game.Game.Display.Camera!, scene.Find<BoardPiecePlayer>()!.Thing);
        var near = camera.Size;
        var animator = king.FindBelow<Animator>()!;
        game.Tap("map");
        game.Wait(1.5);
        game.Save("map-1-open");
        Assert.Equal(2 * near, camera.Size, 0.01f);
        Assert.False(animator.Enabled);
        Assert.True(camera.View.Contains(king.WorldPosition.X, king.WorldPosition.Y));

        // What is under the finger goes along with it.
        game.Do(() => game.Game.Input.Press(new Vector2(1000, 400)));
        game.Do(() => game.Game.Input.Move(new Vector2(970, 400)));
        var under = camera.ToWorld(new Vector2(970, 400));
        for (var x = 960; x >= 920; x -= 10)
        {
            game.Do(() => game.Game.Input.Move(new Vector2(x, 400)));
            game.Step();
        }
        game.Wait(0.5);
        Assert.InRange(Vector2.Distance(under, camera.ToWorld(new Vector2(920, 400))), 0, 0.1f);
        game.Do(() => game.Game.Input.Release(new Vector2(920, 400)));
        game.Wait(1);
        for (var push = 0; push < 4; push++) game.Drag(new Vector2(1200, 400), new Vector2(100, 400));
        game.Wait(1.5);
        game.Save("map-2-east");
        // Four units of sea are round the squares, and the view settles two units nearer.
        Assert.Equal(30 + 4 - 2, camera.View.Right, 0.05f);

        game.Tap("close map");
        game.Wait(2);
        Assert.True(animator.Enabled);
        Assert.Equal(near, camera.Size, 0.01f);
        Assert.True(camera.View.Contains(king.WorldPosition.X, king.WorldPosition.Y));
        game.Tap(new Cell(4, 3));
        game.Until(() => Cell.At(king.WorldPosition) == new Cell(4, 3));
        game.ExpectNoFailures();
    }
}
