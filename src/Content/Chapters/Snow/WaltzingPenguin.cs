using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Waltzes with the others on its board, one square of their round each turn. If the king stands where it goes next, it slides below him
/// and carries him back on its belly. Then all stand still for a moment, so that the same touch lets him pass. Where he stands in their round
/// himself, they give way backwards.
/// </summary>
public sealed class WaltzingPenguin : BoardPieceBehavior, ICustomCapture, IThreat
{
    /// <summary>How high the king sits on its belly, in units.</summary>
    private const float Belly = 0.32f;

    /// <summary>Which part of its slide leads to him.</summary>
    private const float Approach = 0.35f;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece penguin = null!;
    [Self] private readonly KnockbackTrap belly = null!;
    [Child] private readonly Animator animator = null!;

    private Routine? dance;

    /// <summary>Their round, from the square after its own on.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>It stands still for a turn.</summary>
    public bool IsResting { get; private set; }

    private Cell Next => After(penguin.Cell, Path);

    private Cell Last => After(penguin.Cell, Path, Path.Count - 1);

    private IEnumerable<WaltzingPenguin> Dancers => GameObject.Parent!.AllBelow<WaltzingPenguin>();

    public bool Threatens(PieceArrival pieceArrival, Board board) => pieceArrival.To == Next && !IsResting;

    public override Task<BoardMove?> Behave(BoardPiece self, Board board)
    {
        var king = players.Player.IfAlive()?.BoardPiece.Cell;
        BoardMove? move = null;
        if (IsResting) IsResting = false;
        else if (Next == king) move = new BoardMove(self, board, self.Cell, Next);
        // The one that carries the king dances alone.
        else if (!Dancers.Any(other => !other.IsResting && other.Next == king)) Dance(Next);
        return Task.FromResult(move);
    }

    /// <summary>The king stands where it wants to go.</summary>
    public Task Catch(BoardPiece caught, Cell from) => CarryBack(caught, from);

    protected override void OnCreated()
    {
        belly.Return = async (piece, from) =>
        {
            // If he were carried back there, nobody could go on, and he would walk into the same one for ever.
            var isInTheirWay = Dancers.Any(dancer => dancer.Next == from);
            if (!isInTheirWay) await CarryBack(piece, from);
            else Game.Sounds.PlayAt(GameObject.WorldPosition, "squeak");
            // Who walked into one shall find the square free the next time.
            foreach (var dancer in Dancers.ToArray())
            {
                dancer.IsResting = true;
                dancer.Dance(isInTheirWay ? dancer.Last : dancer.Next);
            }
        };
    }

    protected override void Update() => penguin.DisplayHint = penguin.IsKnownToPlayer && !IsResting;

    /// <summary>Play does not wait for it.</summary>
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

    private async Task CarryBack(BoardPiece king, Cell from)
    {
        var (home, meeting, end) = (GameObject.WorldPosition, king.GameObject.WorldPosition, from.Centre);
        var body = king.GameObject.Descendant("Body");
        var feet = body?.Position ?? default;
        foreach (var dancer in Dancers) (dancer.IsResting, dancer.penguin.IsKnownToPlayer) = (true, true);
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
            if (body is not null) body.Position = feet + new Vector2(0, Belly * MathF.Min(1, 5 * MathF.Min(ride, 1 - ride)));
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
