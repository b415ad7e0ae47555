namespace Pawnhollow.Content;

/// <summary>
/// Marches to and fro with a light in front of him, and sends back each piece that stops in it. Then all guards shut their visors and take
/// their next step blind.
/// </summary>
[Stored("Guard")]
public sealed class Guard : BoardPieceBehavior, ICustomCapture, IThreat
{
    [Self] private readonly BoardPiece guard = null!;
    [Self] private readonly LightBeams light = null!;
    [Parent] private readonly Board board = null!;
    [Child] private readonly Animator animator = null!;

    private bool isBlind;

    /// <summary>Both ends of his patrol, in one row.</summary>
    public required (Cell Start, Cell End) Patrol { get; init; }

    /// <summary>Whether he has turned round at the end.</summary>
    [Stored("isOnWayBack")] private bool isOnWayBack;

    private IEnumerable<Guard> Fellows => board.GameObject.AllBelow<Guard>();

    private Cell Ahead => new(Math.Sign(isOnWayBack ? Patrol.Start.X - Patrol.End.X : Patrol.End.X - Patrol.Start.X), 0);

    public bool Threatens(PieceArrival pieceArrival, Board board) => guard.CanTake(pieceArrival, board);

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        if (ChessUtils.FindPrey(piece, board) is { } seen) return new BoardMove(piece, board, piece.Cell, seen.Cell);
        var next = piece.Cell + Ahead;
        if (piece.HasRoom(next)) March(piece, next);
        if (piece.Cell == (isOnWayBack ? Patrol.Start : Patrol.End)) isOnWayBack = !isOnWayBack;
        if (isBlind) _ = animator.Play("Look");
        isBlind = false;
        foreach (var fellow in Fellows) fellow.LightRow();
        await Frame();
        return null;
    }

    public async Task Catch(BoardPiece caught, Cell from)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "danger");
        foreach (var fellow in Fellows)
        {
            fellow.isBlind = true;
            fellow.LightRow();
            _ = fellow.animator.Play("Shut");
        }
        await caught.SendBack(from, GameObject.WorldPosition);
    }

    protected override void OnStarted()
    {
        guard.Animator?.LookAt((guard.Cell + Ahead).Centre);
        LightRow();
    }

    /// <summary>Moves one cell. All guards move in step, and the game does not wait for them.</summary>
    private void March(BoardPiece piece, Cell to)
    {
        var from = piece.Cell;
        piece.Cell = to;
        _ = Run(async () =>
        {
            if (piece.Animator is { } legs) await legs.Move(from.Centre, to.Centre);
            piece.UpdatePositionFromCell();
            piece.Animator?.LookAt((piece.Cell + Ahead).Centre);
            // The patrols of two guards end in the middle, where they meet.
            if (to == Patrol.End && !isBlind) await animator.Play("salute");
        });
    }

    /// <summary>Lights his row ahead of him. While his visor is shut, there is no light.</summary>
    private void LightRow()
    {
        guard.MoveProviders = isBlind ? [] : [new() { Directions = [new(Ahead.X, 0)] }];
        light.Refresh();
    }
}
