using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Runs round its rock, one cell a turn, and pinches the player's piece when they meet; the next time it hops over that piece. While the
/// piece is near, a threat marker shows the next cell of the crab.
/// </summary>
public sealed class PinchingCrab : BoardPieceBehavior, ICustomCapture, IThreat
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece crab = null!;
    [Self] private readonly KnockbackTrap claws = null!;
    [Child] private readonly Animator animator = null!;

    private bool hasHopped;

    /// <summary>Whether it has snapped as a warning since the player's piece came near.</summary>
    private bool hasSnapped;

    /// <summary>The cells of its round.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>Whether it has pinched the player's piece. At their next meeting, it hops over the piece instead.</summary>
    private bool IsFriendly => !claws.IsArmed;

    public bool Threatens(PieceArrival pieceArrival, Board board) => !IsFriendly && pieceArrival.To == Ahead(1);

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        if (hasHopped)
        {
            hasHopped = false;
            return null;
        }
        var next = Ahead(1);
        if (players.Player?.BoardPiece.Cell != next)
        {
            var move = await Walk(piece, board, next);
            Threaten();
            if (!hasSnapped) _ = animator.Play("Pinch");
            hasSnapped = true;
            return move;
        }
        if (!IsFriendly) return new BoardMove(piece, board, piece.Cell, next);
        await HopOver(next, FindRoom(2));
        return null;
    }

    /// <summary>Pinches the player's piece, which is on its next cell, and knocks it back.</summary>
    public async Task Catch(BoardPiece caught, Cell from)
    {
        var home = crab.Cell.Centre;
        await Reach(home, Vector2.Lerp(home, caught.GameObject.WorldPosition, 0.4f));
        await Pinch(caught);
        _ = Run(() => Reach(GameObject.WorldPosition, home));
        await caught.KnockBack(from, KnockbackTrap.Height);
    }

    protected override void OnCreated()
    {
        claws.Triggered += Pinch;
        claws.Entered += async _ =>
        {
            if (!IsFriendly) return;
            hasHopped = true;
            await HopOver(crab.Cell, FindRoom(1));
        };
    }

    /// <summary>Marks its next cell before it has moved, because the player may have reopened the game beside it.</summary>
    protected override void OnStarted() => Threaten();

    protected override void Update()
    {
        crab.DisplayHint = players.Player is { } king && crab.Sensor?.IsInSensors(king.BoardPiece.Cell) == true;
        hasSnapped &= crab.DisplayHint;
    }

    /// <summary>Looks to its next cell, and marks that as threatened.</summary>
    private void Threaten()
    {
        var next = Ahead(1);
        var step = next - crab.Cell;
        crab.AttackProviders = IsFriendly ? [] : [new() { RelativesPositions = [new(step.X, step.Y)] }];
        crab.Animator?.LookAt(next.Centre);
    }

    private Cell Ahead(int steps) => After(crab.Cell, Path, steps);

    /// <summary>Returns the first free cell of its round, beginning this many steps ahead.</summary>
    private Cell FindRoom(int steps) => Enumerable.Range(steps, Path.Count).Select(Ahead).FirstOrDefault(crab.HasRoom, crab.Cell);

    /// <summary>Pinches a piece and takes its crown. Does not wait until the crab has returned the crown, so that play continues.</summary>
    private async Task Pinch(BoardPiece king)
    {
        claws.IsArmed = false;
        Threaten();
        _ = animator.Play("Pinch");
        await Seconds(0.26);
        _ = Run(() => Borrow(king));
    }

    private async Task Borrow(BoardPiece king)
    {
        var puppets = king.GameObject.AllBelow<Puppet>().ToArray();
        foreach (var puppet in puppets) puppet.Show("hat", false);
        await animator.Play("Crown");
        foreach (var puppet in puppets.Where(puppet => puppet.IsAlive)) puppet.Show("hat");
    }

    private async Task HopOver(Cell head, Cell to)
    {
        var (start, top, end) = (crab.Cell.Centre, head.Centre, to.Centre);
        claws.IsArmed = true;
        await animator.Travel("Hop", 1, t =>
            GameObject.WorldPosition = Vector2.Lerp(Vector2.Lerp(start, top, t), Vector2.Lerp(top, end, t), t));
        crab.Cell = to;
        crab.UpdatePositionFromCell();
        Threaten();
    }

    private async Task Reach(Vector2 from, Vector2 to) =>
        await Tween(0.12, Ease.QuadOut, t => GameObject.WorldPosition = Vector2.Lerp(from, to, t));
}
