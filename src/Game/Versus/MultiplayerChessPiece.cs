using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>A piece of a match, as the child sees it on the board.</summary>
public sealed class MultiplayerChessPiece : Component
{
    /// <summary>On a full board they stand close behind each other, so they are a little smaller than in the world.</summary>
    private const float Size = 0.92f;

    /// <summary>So large is the piece that the child has chosen, to be seen in the middle of a crowd.</summary>
    private const float ChosenSize = 1.14f;

    private const float RefusalAngle = 9;

    /// <summary>How high it flies off the board for each unit of its way.</summary>
    private const float HeightOfLeap = 0.15f;

    /// <summary>After so many seconds it lies flat. Its clip goes on a little longer, so that it never stands up again by itself.</summary>
    private const double FoldingTime = 0.11;

    private static readonly string[] Kinds = ["", "pawn", "knight", "bishop", "rook", "queen", "king"];

    private Routine? growing;
    private Routine? refusing;

    [Self] public BoardPiece Body { get; private set; } = null!;

    /// <summary>As the chess engine counts it, with its colour.</summary>
    public int PieceType { get; private set; }

    /// <summary>Where it stands, from 0 for a1 to 63 for h8.</summary>
    public int Square { get; set; }

    /// <summary>Whether the child has touched it, to move it next. One sees that also where others hide its feet.</summary>
    public bool IsChosen
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            growing?.Stop();
            growing = Run(() => GameObject.Scale(to: value ? ChosenSize : 1, over: 0.2, Ease.BackOut));
        }
    }

    public bool IsWhite => Piece.IsWhite(PieceType);

    private Animator Figure => Body.Animator!.GameObject.Get<Animator>();

    /// <summary>The name of its drawing below "pieces/".</summary>
    public static string KindOf(int piece) => Kinds[Piece.PieceType(piece)];

    public static GameObject Make(int piece, int square, PieceSkin skin)
    {
        var body = BodyFactory.Puppet($"pieces/{KindOf(piece)}", null, ChessPieceAnimator.States(),
            new BoardPieceSkinner(), new ChessPieceAnimator { IdleClip = "special" });
        body.Scale = new(Size);
        body.Get<BoardPieceSkinner>().ApplySkin(skin);
        return new GameObject($"{(Piece.IsWhite(piece) ? "white" : "black")} {KindOf(piece)}",
            new BoardPiece { Type = BoardPieceType.Chess }, new BoardObjectRenderer(),
            new MultiplayerChessPiece { PieceType = piece, Square = square })
        {
            body,
        };
    }

    /// <summary>Folds flat, as a page does, until it pops up again.</summary>
    public async Task Fold()
    {
        _ = Figure.PlayAdditive("fold");
        await Seconds(FoldingTime);
        GameObject.Scale = default;
    }

    /// <summary>Pops up out of the paper.</summary>
    /// <param name="pace">How much faster than a piece that is new.</param>
    public async Task PopUp(float pace = 1)
    {
        GameObject.Scale = Vector2.One;
        Figure.Speed = pace;
        await Figure.PlayAdditive("appear");
        Figure.Speed = 1;
    }

    /// <summary>Leaves the board with one leap to a place beside it, and folds flat there. The farther it is, the higher it flies.</summary>
    public Task HopOff(Vector2 place)
    {
        var (start, body) = (GameObject.WorldPosition, GameObject.Descendant("Body")!);
        var height = HeightOfLeap * Vector2.Distance(start, place);
        return Figure.Travel("Leave", 1, share =>
        {
            GameObject.WorldPosition = Vector2.Lerp(start, place, share);
            // The shadow stays on the ground.
            body.Position = new Vector2(0, 4 * height * share * (1 - share));
        });
    }

    /// <summary>Shakes its head, since it can't go anywhere.</summary>
    public void Refuse()
    {
        refusing?.Stop();
        var figure = Body.Animator!.GameObject;
        refusing = Run(async () => await Tween(0.4, Ease.Linear,
            t => figure.Rotation = RefusalAngle * (1 - t) * MathF.Sin(t * MathF.Tau * 2)));
    }

    /// <summary>Swells for a moment, so that everybody looks there.</summary>
    public void Call() => _ = Body.Animator!.GameObject.Punch(by: 0.3f, over: 0.5);

    /// <summary>Becomes another kind of its side.</summary>
    public void SetType(int kind)
    {
        PieceType = kind | (PieceType & Piece.Black);
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true)) puppet.Drawing = $"pieces/{KindOf(kind)}";
    }
}
