namespace Pawnhollow.Rules;

/// <summary>A square on which a pawn becomes another piece.</summary>
public sealed class InteractorPromotion : BoardPieceInteractor
{
    [Inject(Optional = true)] private AudioSystem? audio = null;

    /// <summary>Only its pawns are promoted.</summary>
    public string AllowedTeam { get; init; } = "black";

    /// <summary>What the pawn becomes.</summary>
    public required BoardPieceConfig PieceConfPromotion { get; init; }

    /// <summary>Dresses the new piece, when its body does not come in its clothes.</summary>
    public Action<BoardPiece>? Dress { get; init; }

    public AudioEvent? AudioEventPromotion { get; init; }

    /// <summary>Makes what sparkles on the square.</summary>
    public Func<GameObject>? Particles { get; init; }

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (piece.Team != AllowedTeam || !piece.PieceName.Equals("p", StringComparison.OrdinalIgnoreCase)) return;
        await Seconds(0.5);
        audio?.PlayAtCamera(AudioEventPromotion);
        if (Particles is not null)
        {
            var particles = Particles();
            particles.Position = GameObject.WorldPosition;
            GameObject.Scene.Add(particles);
        }
        piece.Configure(PieceConfPromotion);
        Dress?.Invoke(piece);
        _ = piece.GameObject.FindBelow<Animator>()?.Play("appear");
        await Frame();
    }
}
