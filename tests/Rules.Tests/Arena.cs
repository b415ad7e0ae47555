namespace Pawnhollow.Tests;

/// <summary>A battle beside a strip of the world, from which the child steps onto it.</summary>
internal static class Arena
{
    /// <param name="drawing">The battle, with "|" at the end of each row.</param>
    /// <param name="row">From which the child comes.</param>
    /// <param name="install">What the game has beside the boards.</param>
    /// <param name="wait">Whether to wait for the child's first turn.</param>
    /// <param name="rules">By which it is fought.</param>
    /// <param name="change">Changes its plan.</param>
    /// <param name="bayIsPart">Whether it lies on a board without rules of its own, which is a part of the world's or not.</param>
    /// <param name="prepare">Called before the child sets off.</param>
    public static BoardGame Enter(string drawing, int row, Action<Game> install, bool wait = true, string rules = "Battle",
        Func<BoardDefinition, BoardDefinition>? change = null, bool? bayIsPart = null, Action<BoardGame>? prepare = null)
    {
        var world = BoardGame.Read("K" + new string(' ', drawing.IndexOf('|')) + ".", "World", corner: new Cell(0, row));
        var arena = BoardGame.Read(drawing.Replace('|', '/'), rules, "Arena", new Cell(1, 0));
        if (change is not null) arena = change(arena);
        if (bayIsPart is { } isPart) arena = new BoardDefinition("Bay") { Map = "Bay", Composite = isPart, SubBoards = [arena] };
        var game = new BoardGame(world.With(arena), install);
        game.Game.Step(5);
        prepare?.Invoke(game);
        game.Tap(1, row);
        if (wait) WaitForTurn(game);
        else game.Game.Until(() => game.Find("Arena").Controller!.CurrentState != BoardController.State.StandingBy);
        return game;
    }

    public static BattleRuler Ruler(BoardGame game) => game.Find("Arena").GameObject.FindBelow<BattleRuler>(includeInactive: true)!;

    public static BoardPiece Find(BoardGame game, string team, string name) =>
        game.Find("Arena").Pieces.Single(piece => piece.PieceName == name && piece.Team == team);

    public static void WaitForTurn(BoardGame game) => game.Game.Until(() =>
        game.Find("Arena").Controller!.CurrentState == BoardController.State.Playing && Ruler(game).PlayerTurn, 30);

    public static void WaitForWorld(BoardGame game)
    {
        var rules = game.Board.GameObject.FindBelow<LeaderModeRules>()!;
        game.Game.Until(() => game.Board.Controller!.CurrentState == BoardController.State.Playing && rules.PlayerTurn, 30);
    }

    public static void Tap(BoardGame game, Cell cell)
    {
        game.Tap(cell.X, cell.Y);
        game.Game.Until(() => game.Find("Arena").Controller!.Moves.Count == 0);
    }

    public static void Move(BoardGame game, Cell from, Cell to)
    {
        Tap(game, from);
        Tap(game, to);
        WaitForTurn(game);
    }
}
