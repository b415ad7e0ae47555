namespace Pawnhollow.Tests;

/// <summary>A battle board beside a strip of the world, from which the player enters it.</summary>
internal static class Arena
{
    /// <param name="drawing">The battle board. Rows are separated by "|".</param>
    /// <param name="row">The row from which the player enters.</param>
    /// <param name="install">Adds content and services besides the boards.</param>
    /// <param name="wait">Whether to wait for the player's first turn.</param>
    /// <param name="rules">Name of the rules template of the battle.</param>
    /// <param name="change">Changes the definition of the battle board.</param>
    /// <param name="bayIsPart">If set, the battle board lies inside another board without rules, which does (true) or does not (false)
    /// belong to the board of the world.</param>
    /// <param name="prepare">Called before the player enters.</param>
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
