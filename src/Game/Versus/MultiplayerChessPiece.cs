using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>A piece on the board of a match.</summary>
public sealed class MultiplayerChessPiece : Component
{
    /// <summary>Scale of the pieces. Smaller than in the world, because a full board is crowded.</summary>
    private const float Size = 0.92f;

    /// <summary>Scale of the selected piece, so that it stands out among others.</summary>
    private const float ChosenSize = 1.14f;

    private const float RefusalAngle = 9;

    /// <summary>Height of the leap off the board, relative to its distance.</summary>
    private const float HeightOfLeap = 0.15f;

    /// <summary>
    /// Duration of the fold in seconds. Slightly shorter than the clip, so that the piece is hidden before the clip ends and resets it.
    /// </summary>
    private const double FoldingTime = 0.11;

    private Routine? scaling;
    private Routine? refusing;

    [Self] public BoardPiece Body { get; private set; } = null!;

    /// <summary>The piece code of the chess engine, including the colour.</summary>
    public int PieceType { get; private set; }

    /// <summary>The square, from 0 for a1 to 63 for h8.</summary>
    public int Square { get; set; }

    /// <summary>Whether the player has selected it. Shown by its size, which is visible even if other pieces hide its feet.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            scaling?.Stop();
            scaling = Run(() => GameObject.Scale(to: value ? ChosenSize : 1, over: 0.2, Ease.BackOut));
        }
    }

    public bool IsWhite => Piece.IsWhite(PieceType);

    private Animator Figure => Body.Animator!.GameObject.Get<Animator>();

    /// <summary>Name of its drawing in "pieces/".</summary>
    public static string KindOf(int piece) => ChessPieces.Kinds[Piece.Letter(piece)];

    public static GameObject Make(int piece, int square, PieceSkin skin)
    {
        var body = BodyFactory.Puppet($"pieces/{KindOf(piece)}", null, ChessPieceAnimator.States(),
            new BoardPieceSkinner(), new ChessPieceAnimator { IdleClip = "special" });
        body.Scale = new(Size);
        body.Get<BoardPieceSkinner>().ApplySkin(skin);
        return new GameObject($"{(Piece.IsWhite(piece) ? "white" : "black")} {KindOf(piece)}",
            new BoardPiece { Type = BoardPieceType.Chess, PieceName = Piece.Letter(piece) }, new BoardObjectRenderer(),
            new MultiplayerChessPiece { PieceType = piece, Square = square })
        {
            body,
        };
    }

    /// <summary>Folds the piece flat and hides it until <see cref="PopUp"/>.</summary>
    public async Task Fold()
    {
        _ = Figure.PlayAdditive("fold");
        await Seconds(FoldingTime);
        GameObject.Scale = default;
    }

    /// <summary>Shows the piece with the pop-up animation.</summary>
    /// <param name="pace">Speed factor of the animation.</param>
    public async Task PopUp(float pace = 1)
    {
        GameObject.Scale = Vector2.One;
        Figure.Speed = pace;
        await Figure.PlayAdditive("appear");
        Figure.Speed = 1;
    }

    /// <summary>Leaps to a position beside the board and folds flat there. Longer leaps are higher.</summary>
    public Task HopOff(Vector2 place)
    {
        var (start, body) = (GameObject.WorldPosition, GameObject.Descendant("Body")!);
        var height = HeightOfLeap * Vector2.Distance(start, place);
        return Figure.Travel("Leave", 1, share =>
        {
            GameObject.WorldPosition = Vector2.Lerp(start, place, share);
            // Move only the body, so that the shadow stays on the ground.
            body.Position = new Vector2(0, 4 * height * share * (1 - share));
        });
    }

    /// <summary>Shakes the piece, because it has no legal move.</summary>
    public void Refuse()
    {
        refusing?.Stop();
        var figure = Body.Animator!.GameObject;
        refusing = Run(async () => await Tween(0.4, Ease.Linear,
            t => figure.Rotation = RefusalAngle * (1 - t) * MathF.Sin(t * MathF.Tau * 2)));
    }

    /// <summary>Enlarges the piece for a moment to draw attention to it.</summary>
    public void Emphasize() => _ = Body.Animator!.GameObject.Punch(by: 0.3f, over: 0.5);

    /// <summary>Changes the type and keeps the colour.</summary>
    public void SetType(int kind)
    {
        PieceType = kind | (PieceType & Piece.Black);
        Body.PieceName = Piece.Letter(kind);
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true)) puppet.Drawing = $"pieces/{KindOf(kind)}";
    }
}
