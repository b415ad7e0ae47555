using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Waltzes with the other penguins of its board, one cell of their round each turn. It carries back a player's piece on its next cell; then
/// all stand still for a turn, so that the same touch lets the piece pass.
/// </summary>
public sealed class WaltzingPenguin : BoardPieceBehavior, ICustomCapture, IThreat
{
    /// <summary>Height of the carried piece on the belly, in units.</summary>
    private const float BellyHeight = 0.32f;

    /// <summary>Share of the slide's duration until the penguin meets the piece. After that it carries the piece.</summary>
    private const float Approach = 0.35f;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece penguin = null!;
    [Self] private readonly KnockbackTrap belly = null!;
    [Child] private readonly Animator animator = null!;

    private Routine? dance;

    /// <summary>The cells of the round, beginning after its own.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>Whether it stands still for a turn.</summary>
    public bool IsPausing { get; private set; }

    private Cell Next => After(penguin.Cell, Path);

    private Cell Last => After(penguin.Cell, Path, Path.Count - 1);

    private IEnumerable<WaltzingPenguin> Dancers => GameObject.Parent!.AllBelow<WaltzingPenguin>();

    public bool Threatens(PieceArrival pieceArrival, Board board) => pieceArrival.To == Next && !IsPausing;

    public override Task<BoardMove?> Behave(BoardPiece self, Board board)
    {
        var king = players.Player?.BoardPiece.Cell;
        BoardMove? move = null;
        if (IsPausing) IsPausing = false;
        else if (Next == king) move = new BoardMove(self, board, self.Cell, Next);
        // While one penguin carries the player's piece, the others stand still.
        else if (!Dancers.Any(other => !other.IsPausing && other.Next == king)) Dance(Next);
        return Task.FromResult(move);
    }

    /// <summary>Carries back the player's piece, which is on the next cell of the round.</summary>
    public Task Catch(BoardPiece caught, Cell from) => ReturnKing(caught, from);

    protected override void OnCreated()
    {
        belly.Return = async (piece, from) =>
        {
            // If the piece were carried back there, no penguin could move on, and it would walk into the same one forever. So the penguins
            // step backwards instead.
            var isInTheirWay = Dancers.Any(dancer => dancer.Next == from);
            if (!isInTheirWay) await ReturnKing(piece, from);
            else Game.Sounds.PlayAt(GameObject.WorldPosition, "squeak");
            // Leave the cell, so that it is free when the player tries again.
            foreach (var dancer in Dancers.ToArray())
            {
                dancer.IsPausing = true;
                dancer.Dance(isInTheirWay ? dancer.Last : dancer.Next);
            }
        };
    }

    protected override void Update() => penguin.DisplayHint = penguin.IsKnownToPlayer && !IsPausing;

    /// <summary>Moves to a cell. The game does not wait for the animation.</summary>
    private void Dance(Cell next)
    {
        if (!penguin.HasRoom(next)) return;
        penguin.Cell = next;
        dance?.Stop();
        dance = Run(async () =>
        {
            var start = GameObject.WorldPosition;
            penguin.Animator?.LookAt(next.Centre);
            await animator.Travel("Move", 1, share => GameObject.WorldPosition = Vector2.Lerp(start, next.Centre, share));
            Show();
        });
    }

    private async Task ReturnKing(BoardPiece king, Cell from)
    {
        var (home, meeting, end) = (GameObject.WorldPosition, king.GameObject.WorldPosition, from.Centre);
        var body = king.GameObject.Descendant("Body");
        var feet = body?.Position ?? default;
        foreach (var dancer in Dancers) (dancer.IsPausing, dancer.penguin.IsKnownToPlayer) = (true, true);
        dance?.Stop();
        penguin.Animator?.LookAt(meeting);
        king.Mood = Mood.Check;
        await animator.Travel("Slide", 1, share =>
        {
            if (share < Approach)
            {
                GameObject.WorldPosition = Vector2.Lerp(home, meeting, share / Approach);
                return;
            }
            var ride = (share - Approach) / (1 - Approach);
            GameObject.WorldPosition = king.GameObject.WorldPosition = Vector2.Lerp(meeting, end, ride);
            if (body is not null) body.Position = feet + new Vector2(0, BellyHeight * MathF.Min(1, 5 * MathF.Min(ride, 1 - ride)));
        });
        king.Cell = from;
        king.UpdatePositionFromCell();
        king.Mood = Mood.Calm;
        Game.Sounds.PlayAt(end, "squeak");
        dance = Run(async () =>
        {
            await animator.Travel("Slide", 1, share => GameObject.WorldPosition = Vector2.Lerp(end, penguin.Cell.Centre, share));
            Show();
        });
    }

    private void Show() => penguin.UpdatePositionFromCell();
}
