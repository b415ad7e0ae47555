namespace Pawnhollow.Tests;

public sealed class FreeMovementTests
{
    [Fact]
    public void FreeMovementController_moves_object_to_tapped_cell()
    {
        using var game = new BoardGame(BoardGame.Read("K..r", "none"),
            game => game.Content.Add<RulesTemplate>("none", _ => new GameObject("Rules")));
        var free = new FreeMovementController { MaxTurns = 3 };
        var vase = new GameObject("Vase", new BoardObjectRenderer()) { Position = new Cell(1, 0).Centre };
        game.Game.RunOnMainThread(() =>
        {
            game.Scene.Add(vase);
            game.Board.Renderer!.AddObjectRenderer(vase.Get<BoardObjectRenderer>(), BoardLayer.Pieces);
            game.Scene.Add(new GameObject("Free", free));
        });
        var session = game.Board.Controller!;
        Take(new Cell(1, 0));
        Take(new Cell(3, 0));
        game.Game.Until(() => System.Numerics.Vector2.Distance(vase.WorldPosition, new Cell(3, 0).Centre) < 0.01f);
        Assert.Equal(1, vase.Get<BoardObjectRenderer>().Alpha);

        Take(new Cell(0, 0));
        Assert.Equal(BoardController.State.Playing, session.CurrentState);
        Take(new Cell(0, 0));
        Assert.Equal((BoardController.State.SettingDown, 1), (session.CurrentState, session.Moves.Count));

        // Controllers that use taps for something else leave this move in the queue.
        game.Game.RunToEnd(() => new ItemCapture().Play(session));
        game.Game.RunToEnd(() => new AgentController().Play(session));
        Assert.Single(session.Moves);

        game.Game.Press(Key.P);
        Assert.True(session.Paused);
        game.Game.RunToEnd(() => free.SetDown(session));
        Assert.False(game.Game.Game.Clock.IsPaused);

        void Take(Cell cell)
        {
            session.Moves.Enqueue(cell.Centre);
            game.Game.RunToEnd(() => free.Play(session));
        }
    }
}
