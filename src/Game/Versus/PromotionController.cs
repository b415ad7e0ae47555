using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>Asks what a pawn becomes that steps onto the last row. A touch beside the four takes the step back.</summary>
public sealed class PromotionController : Group
{
    private const float PaperWidth = 520;
    private const float PaperHeight = 176;

    /// <summary>In squares: how far below the pawn the paper hangs, and how near to the edge of the board.</summary>
    private const float Below = 1.85f;
    private const float Margin = 3f;

    /// <summary>From the middle of the paper to its tail.</summary>
    private const float TailUp = 1.16f;

    /// <summary>Against their drawings.</summary>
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

    /// <summary>The kind of piece that the child wants; null when the pawn stays where it is.</summary>
    public async Task<int?> Promote(MultiplayerBoard view, Move move)
    {
        var pawn = view.PieceOn(move.StartSquare)!;
        var skin = pawn.IsWhite ? view.WhiteSkin : view.BlackSkin;
        foreach (var figure in figures) (figure.Colours, figure.Outfit) = (skin.Colours, skin.Outfit);
        Hang();
        view.Turned += Hang;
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
            view.Turned -= Hang;
            if (IsAlive) GameObject.Active = false;
        }

        void Hang()
        {
            var cell = view.CellOf(move.StartSquare);
            // A child on the other side of the screen sees all of it from there.
            var down = view.AreUpsideDown ? -1 : 1;
            var middle = new Vector2(Math.Clamp(cell.Centre.X, Margin, 8 - Margin), cell.Centre.Y - down * Below * Units.CellDepth);
            paper.Over(view.GameObject, middle).GameObject.Rotation = view.AreUpsideDown ? 180 : 0;
            tail.Over(view.GameObject, new Vector2(cell.Centre.X, middle.Y + down * TailUp)).GameObject.Scale = new Vector2(1, -down);
        }
    }

    private Element MakeAnswer(int kind, int index) =>
        new Button("interface/match#become", name: MultiplayerChessPiece.KindOf(kind), clicked: () => answer = kind)
            .Holding(Standing(figures[index]));

    private static Group Standing(Puppet figure)
    {
        var feet = new Group("Figure").Sized(0, 0).At(Anchor.Bottom, 2, 21);
        feet.Add(new GameObject("Body", figure) { Scale = Puppet.ScaleOnScreen(FigureSize) });
        return feet;
    }
}
