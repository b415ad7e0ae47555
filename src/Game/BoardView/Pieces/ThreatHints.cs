namespace Pawnhollow;

/// <summary>
/// While the player thinks, shows which piece threatens which: the attacker leans in, the threatened piece leans away. Shows one pair at a
/// time, the most urgent first.
/// </summary>
public sealed class ThreatHints : Component
{
    /// <summary>Seconds from one lean to the next.</summary>
    private const double Beat = 1.8;

    /// <summary>Number of beats for which a pair is shown, and of the pause after it.</summary>
    private const int Beats = 2;

    /// <summary>Seconds before the first hint. Quicker turns show none.</summary>
    private const double InitialDelay = 0.8;

    [Self] private readonly BoardRuler ruler = null!;
    [Parent] private readonly BoardController session = null!;

    private Pair? shown;

    /// <summary>The team of the player's pieces on this board.</summary>
    public required string PlayerTeam { get; init; }

    /// <summary>
    /// Whether all pieces capture by their normal moves, as in a battle. Otherwise, only opponents with a capture rule of their own are a
    /// threat.
    /// </summary>
    public bool AllPiecesCapture { get; init; }

    private bool IsThinking =>
        ruler.PlayerTurn && session is { Enabled: true, CurrentState: BoardController.State.Playing, Moves.Count: 0 };

    protected override void OnEnabled() => _ = Run(Watch);

    protected override void Update()
    {
        if (shown is not null && !IsThinking) End();
    }

    protected override void OnDisabled() => End();

    private async Task Watch()
    {
        while (true)
        {
            await Until(() => IsThinking);
            await Seconds(InitialDelay);
            foreach (var pair in IsThinking ? FindPairs() : [])
            {
                // The player may have moved since the last pair was shown.
                if (!IsThinking || !FindPairs().Contains(pair)) break;
                Begin(pair);
                await Seconds(Beats * Beat);
                End();
                await Seconds(Beats * Beat);
            }
        }
    }

    private void Begin(Pair pair)
    {
        if (pair.Hunter is not { IsAwake: true, Mood: Mood.Calm } || !pair.Prey.IsAwake) return;
        shown = pair with { Before = pair.Prey.Mood };
        pair.Hunter.Animator?.LookAt(pair.Prey.GameObject.WorldPosition);
        pair.Prey.Animator?.LookAt(pair.Hunter.GameObject.WorldPosition);
        pair.Hunter.Mood = Mood.Angry;
        if (pair.Prey.Mood == Mood.Calm) pair.Prey.Mood = pair.Prey.PieceName == "k" ? Mood.Check : Mood.Afraid;
    }

    /// <summary>Ends the hint. Restores both moods, unless the game has changed them meanwhile.</summary>
    private void End()
    {
        if (shown is not var (hunter, prey, before)) return;
        shown = null;
        if (hunter is { IsAlive: true, Mood: Mood.Angry }) hunter.Mood = Mood.Calm;
        if (prey is { IsAlive: true, Mood: Mood.Afraid or Mood.Check }) prey.Mood = before;
    }

    /// <summary>
    /// Returns up to two pairs: the player's most valuable threatened piece with its attacker, and the selected piece with the most
    /// valuable piece that it can capture.
    /// </summary>
    private Pair[] FindPairs()
    {
        var board = session.Board;
        var pieces = board.GetPieces(includeSubBoards: true, BoardPieceType.Chess)
            .FindAll(piece => piece.Animator is not null && IsInView(piece));
        var own = pieces.FindAll(piece => piece.Team == PlayerTeam);
        var others = pieces.FindAll(piece => piece.Team != PlayerTeam);
        return
        [
            .. Pairs(others, own, AllPiecesCapture ? Reaches : (hunter, prey) => hunter.Threatens(prey, board)),
            .. Pairs(own.FindAll(piece => piece.Selected), others, Reaches),
        ];

        bool Reaches(BoardPiece hunter, BoardPiece prey) => ChessUtils.CanMove(hunter, board, prey.Cell);

        static IEnumerable<Pair> Pairs(List<BoardPiece> takers, List<BoardPiece> taken, Func<BoardPiece, BoardPiece, bool> threatens) =>
            takers.SelectMany(hunter => taken.Where(prey => prey.Eatable && threatens(hunter, prey)).Select(prey => new Pair(hunter, prey)))
                .OrderByDescending(pair => ChessUtils.GetPieceValue(pair.Prey)).Take(1);
    }

    private bool IsInView(BoardPiece piece) => Game.Display.Camera?.Sees(piece.GameObject.WorldPosition) != false;

    private sealed record Pair(BoardPiece Hunter, BoardPiece Prey, Mood Before = Mood.Calm);
}
