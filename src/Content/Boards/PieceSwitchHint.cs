namespace Pawnhollow.Content;

/// <summary>
/// Suggests another piece by letting it hop in the piece bar, while the player is on a cell that is easier for that piece.
/// </summary>
/// <param name="letter">The letter of the suggested piece.</param>
/// <param name="cells">The cells on which the hint is shown: a whole board, or only the part that needs this piece.</param>
public sealed class PieceSwitchHint(string letter, IReadOnlyCollection<Cell> cells) : Component
{
    private const double FirstDelay = 1.2;
    private const double Interval = 5;

    /// <summary>Maximum number of hops with a sound between two touches. Then the piece hops silently, because the player may have left.</summary>
    private const int MaxCalls = 3;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? menu = null;

    private double nextTime;
    private int calls;

    /// <summary>Returns whether the hint is useful now. If null, it always is.</summary>
    public Func<bool>? IsUseful { get; set; }

    private bool IsNeeded => IsUseful?.Invoke() != false && players.Player?.BoardPiece is { } piece
        && piece.PieceName != letter && cells.Contains(piece.Cell);

    protected override void OnEnabled() => nextTime = Game.Clock.Time + FirstDelay;

    protected override void Update()
    {
        var now = Game.Clock.Time;
        if (Game.Input.TouchesBegan > 0) calls = 0;
        if (!IsNeeded) nextTime = now + FirstDelay;
        if (now < nextTime || menu?.GetChessPieceView(letter) is not { Visible: true } slot) return;
        nextTime = now + Interval;
        // The slot runs the animation, so that it is completed even if the player goes on to another board.
        _ = slot.Run(async () =>
        {
            if (calls++ < MaxCalls) _ = slot.Run(() => slot.Cheer());
            await slot.Hop(28, 0.35);
            await slot.Hop(28, 0.35);
        });
    }
}
