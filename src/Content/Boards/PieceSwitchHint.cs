namespace Pawnhollow.Content;

/// <summary>
/// While the child is where another of its pieces would get on more easily, that piece hops in its seat: take me!
/// </summary>
/// <param name="letter">The letter of that piece.</param>
/// <param name="cells">The board, or those of its squares from which only this piece gets on.</param>
public sealed class PieceSwitchHint(string letter, IReadOnlyCollection<Cell> cells) : Component
{
    private const double FirstCall = 1.2;
    private const double BetweenCalls = 5;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? menu = null;

    private double next;

    /// <summary>Whether there is a reason to call just now; without this there always is.</summary>
    public Func<bool>? IsReason { get; set; }

    private bool IsNeeded => IsReason?.Invoke() != false && players.Player.IfAlive()?.BoardPiece is { } piece
        && piece.PieceName != letter && cells.Contains(piece.Cell);

    protected override void OnEnabled() => next = Game.Clock.Time + FirstCall;

    protected override void Update()
    {
        var now = Game.Clock.Time;
        if (!IsNeeded) next = now + FirstCall;
        if (now < next || menu?.GetChessPieceView(letter) is not { Visible: true } seat) return;
        next = now + BetweenCalls;
        // It calls to the end, also when the child goes on to another board meanwhile.
        _ = seat.Run(async () =>
        {
            _ = seat.Run(() => seat.Cheer());
            await seat.Hop(28, 0.35);
            await seat.Hop(28, 0.35);
        });
    }
}
