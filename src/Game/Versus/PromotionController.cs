using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>Asks for the piece into which a pawn is promoted. A tap outside cancels the move.</summary>
public sealed class PromotionController : Group
{
    private const float PaperWidth = 520;
    private const float PaperHeight = 176;

    /// <summary>Distance from the pawn to the panel below it, in cells.</summary>
    private const float Below = 1.85f;

    /// <summary>Minimum distance from the centre of the panel to the side of the board, in cells.</summary>
    private const float Margin = 3f;

    /// <summary>Distance from the centre of the panel to its tail.</summary>
    private const float TailUp = 1.16f;

    /// <summary>Scale of the pieces relative to their drawings.</summary>
    private const float FigureSize = 0.56f;

    private static readonly int[] Kinds = [Piece.Queen, Piece.Rook, Piece.Bishop, Piece.Knight];

    private readonly Group paper = new("Paper");
    private readonly Element tail = new Image("paper-tail", "Tail").Sized(40, 22);
    private readonly Puppet[] figures;
    private int? answer;

    public PromotionController() : base("Promotion")
    {
        figures = [.. Kinds.Select(kind => new Puppet($"pieces/{MultiplayerChessPiece.KindOf(kind)}"))];
        this.Fill().Holding(
            new DimLayer(() => answer = Piece.None, "Beside") { Colour = default }.Fill(),
            paper.Sized(PaperWidth, PaperHeight).Holding(
                new Image("paper", "Ground") { Solid = true }.Fill(),
                new Row(8).Holding(Kinds.Select(MakeAnswer)).At(Anchor.Middle, 0, 2)),
            tail);
        GameObject.Active = false;
    }

    /// <summary>Returns the chosen piece type, or null if the move was cancelled.</summary>
    public async Task<int?> Promote(MultiplayerBoard view, Move move)
    {
        var pawn = view.PieceOn(move.StartSquare)!;
        var skin = pawn.IsWhite ? view.WhiteSkin : view.BlackSkin;
        foreach (var figure in figures) (figure.Colours, figure.Outfit) = (skin.Colours, skin.Outfit);
        PlacePanel();
        view.Rotated += PlacePanel;
        answer = null;
        GameObject.Active = true;
        try
        {
            _ = paper.GrowFrom(tail, 0.25);
            await Until(() => answer is not null);
            return answer == Piece.None ? null : answer;
        }
        finally
        {
            view.Rotated -= PlacePanel;
            if (IsAlive) GameObject.Active = false;
        }

        void PlacePanel()
        {
            var cell = view.CellOf(move.StartSquare);
            // For a player on the other side of the screen, everything is upside down.
            var down = view.IsUpsideDown ? -1 : 1;
            var middle = new Vector2(Math.Clamp(cell.Centre.X, Margin, 8 - Margin), cell.Centre.Y - down * Below * Units.CellDepth);
            paper.Over(view.GameObject, middle).GameObject.Rotation = view.IsUpsideDown ? 180 : 0;
            tail.Over(view.GameObject, new Vector2(cell.Centre.X, middle.Y + down * TailUp)).GameObject.Scale = new Vector2(1, -down);
        }
    }

    private Element MakeAnswer(int kind, int index) =>
        new Button("interface/match#become", name: MultiplayerChessPiece.KindOf(kind), clicked: () => answer = kind) { IsPrimary = kind == Piece.Queen }
            .Holding(Standing(figures[index]));

    private static Group Standing(Puppet figure)
    {
        var feet = new Group("Figure").Sized(0, 0).At(Anchor.Bottom, 2, 21);
        feet.Add(new GameObject("Body", figure) { Scale = Puppet.ScaleOnScreen(FigureSize) });
        return feet;
    }
}
