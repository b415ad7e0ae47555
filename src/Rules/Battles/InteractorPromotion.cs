namespace Pawnhollow.Rules;

/// <summary>A cell on which a pawn is promoted.</summary>
public sealed class InteractorPromotion : BoardPieceInteractor
{
    [Inject(Optional = true)] private AudioSystem? audio = null;

    /// <summary>Only pawns of this team are promoted.</summary>
    public string AllowedTeam { get; init; } = "black";

    /// <summary>The piece that the pawn becomes.</summary>
    public required BoardPieceConfig PieceConfPromotion { get; init; }

    /// <summary>Adds the outfit to the new piece, if its body is created without one.</summary>
    public Action<BoardPiece>? Dress { get; init; }

    public AudioEvent? AudioEventPromotion { get; init; }

    /// <summary>Creates the particles that sparkle on the cell.</summary>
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
