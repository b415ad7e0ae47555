using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Shows the position of a match on its board: a figure on each square where a piece stands, and every move as it is played. The board
/// can be turned, so that black sees it from its own side.
/// </summary>
public sealed class MultiplayerBoard : Component
{
    /// <summary>How much later the last piece folds flat than the first one, and pops up again, when the board is turned.</summary>
    private const double FoldingDelay = 0.09;
    private const double RisingDelay = 0.24;

    /// <summary>The same for those who hop off the board at the end.</summary>
    private const double LeavingDelay = 0.24;

    /// <summary>How much faster everybody pops up again on a board that was turned than at the beginning.</summary>
    private const float TurningPace = 2;

    /// <summary>However far a piece goes, the match waits no longer than for so many squares.</summary>
    private const float LongestWalk = 2.5f;

    /// <summary>Only some are heard as they pop up and hop off.</summary>
    private const float PopVolume = 0.4f;

    /// <summary>Where those stand who have hopped off the board: before its near edge, and behind the far one.</summary>
    private const float Before = 0.05f;
    private const float Behind = 7.52f;

    private readonly List<MultiplayerChessPiece> pieces = [];

    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    [Self] private readonly Rules.Board board = null!;

    /// <summary>The child has touched the board.</summary>
    public event Action<SquareTouch>? SquareTouched;

    /// <summary>The squares lie elsewhere now.</summary>
    public event Action? Turned;

    /// <summary>No piece stands there any more.</summary>
    public event Action? Cleared;

    public IReadOnlyList<MultiplayerChessPiece> Pieces => pieces;

    public PieceSkin WhiteSkin { get; set; } = new();

    public PieceSkin BlackSkin { get; set; } = new() { Colours = "night" };

    /// <summary>What flies off a pawn that becomes another piece.</summary>
    public Func<GameObject>? Sparks { get; init; }

    /// <summary>Whether the rows of black are near to the child.</summary>
    public bool IsTurned { get; private set; }

    /// <summary>Whether all pieces stand on their heads, for a child on the other side of the screen.</summary>
    public bool AreUpsideDown { get; private set; }

    /// <summary>Where a square lies on the board, as it is turned now.</summary>
    public Cell CellOf(int square)
    {
        var cell = new Cell(BoardHelper.FileIndex(square), BoardHelper.RankIndex(square));
        return IsTurned ? new Cell(7, 7) - cell : cell;
    }

    public MultiplayerChessPiece? PieceOn(int square) => pieces.Find(piece => piece.Square == square);

    /// <summary>Who stands there, as the board is turned now.</summary>
    public MultiplayerChessPiece? PieceAt(Cell cell) => pieces.Find(piece => piece.Body.Cell == cell);

    /// <summary>What the child touches next from now on. Touches for which no caller waits are lost.</summary>
    public async Task<SquareTouch> NextTouch()
    {
        SquareTouch? found = null;
        SquareTouched += Take;
        try
        {
            await Until(() => found is not null);
        }
        finally
        {
            SquareTouched -= Take;
        }
        return found!.Value;

        void Take(SquareTouch touch) => found ??= touch;
    }

    /// <summary>Puts up the pieces of a position in place of those that are there.</summary>
    public void ShowPosition(ChessEngine.Board position)
    {
        ClearBoard();
        for (var square = 0; square < 64; square++)
        {
            var piece = position.Square[square];
            if (piece == Piece.None) continue;
            var gameObject = MultiplayerChessPiece.Make(piece, square, Piece.IsWhite(piece) ? WhiteSkin : BlackSkin);
            GameObject.Child("Layers/Pieces")!.Add(gameObject);
            var one = gameObject.Get<MultiplayerChessPiece>();
            pieces.Add(one);
            Place(one, square);
            board.AddPiece(one.Body);
        }
        ShowKings(position);
    }

    public void ClearBoard()
    {
        foreach (var piece in pieces) TakeAway(piece);
        pieces.Clear();
        Cleared.Raise();
    }

    /// <summary>Shows the board as somebody sees it who sits elsewhere.</summary>
    public void Face(bool isTurned, bool areUpsideDown)
    {
        var hasTurned = IsTurned != isTurned;
        (IsTurned, AreUpsideDown) = (isTurned, areUpsideDown);
        foreach (var piece in pieces) Place(piece, piece.Square);
        if (hasTurned) Turned.Raise();
    }

    /// <summary>
    /// Turns a page of the pop-up book: all fold flat, row by row, and pop up again where they stand then. Nobody slides over the board.
    /// </summary>
    /// <param name="face">Shows the board from the other side, while nobody is seen.</param>
    public async Task Turn(Action face)
    {
        foreach (var guest in GameObject.Scene.All<CapturedPieceAnimation>().ToArray()) guest.Hurry();
        // From the near row to the far one, and a little from left to right.
        var wave = pieces.Select(piece => (Piece: piece, Place: (piece.Body.Cell.Y + piece.Body.Cell.X / 8.0) / 8)).ToArray();
        try
        {
            await All(wave.Select(async one =>
            {
                await Seconds(FoldingDelay * one.Place);
                await one.Piece.Fold();
            }));
            face();
            await All(wave.Select(async one =>
            {
                await Seconds(RisingDelay * one.Place);
                await one.Piece.PopUp(TurningPace);
            }));
        }
        finally
        {
            foreach (var piece in pieces.Where(piece => piece.IsAlive)) piece.GameObject.Scale = Vector2.One;
        }
    }

    /// <summary>All of them pop up, the rows of each side one after the other.</summary>
    public Task ShowPieces() => All(pieces.Select(async piece =>
    {
        piece.GameObject.Scale = default;
        await Seconds(0.04 * CellOf(piece.Square).X + 0.1 * Math.Min(CellOf(piece.Square).Y, 7 - CellOf(piece.Square).Y));
        if (CellOf(piece.Square).Y == 0) audio?.PlayAtCamera("effects/pop", PopVolume);
        await piece.PopUp();
    }));

    /// <summary>All of them hop off the board, each side over its own edge, those first who stand next to it.</summary>
    public Task HidePieces() => All(pieces.GroupBy(piece => piece.IsWhite != IsTurned).SelectMany(side =>
    {
        var edge = side.Key ? Before : Behind;
        var row = side.OrderBy(piece => MathF.Abs(piece.GameObject.Position.Y - edge)).ThenBy(piece => piece.GameObject.Position.X).ToArray();
        return row.Select(async (piece, number) =>
        {
            await Seconds(LeavingDelay * number / row.Length);
            if (number % 4 == 0) audio?.PlayAtCamera("effects/hop", PopVolume);
            await piece.HopOff(new Vector2(piece.GameObject.WorldPosition.X, edge));
        });
    }));

    /// <summary>Shows a move that has been played, with all that comes of it.</summary>
    public async Task ShowMove(PlayedMove played)
    {
        var (position, move) = played;
        var piece = PieceOn(move.StartSquare)!;
        if (move.MoveFlag == MoveFlag.Castle) await Castle(piece, move);
        else await MovePiece(piece, move);
        if (move.IsPromotion) await Promote(piece, move.PromotionPieceType);
        ShowKings(position);
    }

    /// <summary>One sees in the face of a king whether it is in check.</summary>
    public void ShowKings(ChessEngine.Board position)
    {
        foreach (var king in pieces.Where(piece => Piece.PieceType(piece.PieceType) == Piece.King))
            king.Body.Mood = king.IsWhite == position.IsWhiteToMove && position.IsInCheck() ? Mood.Check : Mood.Calm;
    }

    /// <summary>At the end one king is happy and the other is mated; after a draw both are calm.</summary>
    public void ShowKingsAtEnd(Winner winner)
    {
        foreach (var king in pieces.Where(piece => Piece.PieceType(piece.PieceType) == Piece.King))
            king.Body.Mood = winner == Winner.Nobody ? Mood.Calm : king.IsWhite == (winner == Winner.White) ? Mood.Happy : Mood.CheckMate;
    }

    protected override void OnCreated() => board.CellTouched += touch =>
    {
        var cell = Cell.At(touch.Point);
        if (cell is not { X: >= 0 and < 8, Y: >= 0 and < 8 }) return;
        // The heads of those who stand nearer reach over into the square behind them.
        var nearer = cell - new Cell(0, AreUpsideDown ? -1 : 1);
        var isOnHead = ChessUtils.IsOnHead(nearer, touch.Point, AreUpsideDown);
        SquareTouched.Raise(new SquareTouch(SquareOf(cell), isOnHead ? PieceAt(nearer)?.Square : null));
    };

    private int SquareOf(Cell cell) => IsTurned ? 63 - (cell.Y * 8 + cell.X) : cell.Y * 8 + cell.X;

    private async Task MovePiece(MultiplayerChessPiece piece, Move move)
    {
        var (from, to) = (CellOf(move.StartSquare), CellOf(move.TargetSquare));
        var preySquare = move.MoveFlag == MoveFlag.EnPassantCapture
            ? BoardHelper.IndexFromCoord(BoardHelper.FileIndex(move.TargetSquare), BoardHelper.RankIndex(move.StartSquare))
            : move.TargetSquare;
        var speed = MathF.Max(1.25f, (to - from).Steps / LongestWalk);
        var animator = piece.Body.Animator!;
        if (PieceOn(preySquare) is { } prey)
        {
            var place = CellOf(preySquare);
            await animator.Attack(from.Centre, place.Centre, prey.Body, speed);
            pieces.Remove(prey);
            TakeAway(prey);
            if (place != to) await animator.Move(place.Centre, to.Centre, speed);
        }
        else
        {
            await animator.Move(from.Centre, to.Centre, speed);
        }
        Place(piece, move.TargetSquare);
    }

    /// <summary>The king goes two squares, and the rook leaps over it.</summary>
    private async Task Castle(MultiplayerChessPiece king, Move move)
    {
        var isShort = move.TargetSquare > move.StartSquare;
        var rook = PieceOn(isShort ? move.TargetSquare + 1 : move.TargetSquare - 2)!;
        var beside = isShort ? move.TargetSquare - 1 : move.TargetSquare + 1;
        await king.Body.Animator!.Move(CellOf(move.StartSquare).Centre, CellOf(move.TargetSquare).Centre, 1.25f);
        Place(king, move.TargetSquare);
        await rook.Body.Leap(CellOf(beside), height: 0.8f, Mood.Happy);
        Place(rook, beside);
    }

    private async Task Promote(MultiplayerChessPiece piece, int kind)
    {
        audio?.PlayAtCamera("effects/promotion");
        await piece.GameObject.Scale(to: 0, over: 0.15, Ease.BackIn);
        piece.SetType(kind);
        if (Sparks?.Invoke() is { } sparks)
        {
            sparks.Position = piece.Body.Cell.Centre;
            GameObject.Scene.Add(sparks);
        }
        await piece.Body.PopUp(0.5);
    }

    private void Place(MultiplayerChessPiece piece, int square)
    {
        piece.Square = square;
        piece.Body.Cell = CellOf(square);
        piece.Body.UpdatePositionFromCell();
        piece.GameObject.Rotation = AreUpsideDown ? 180 : 0;
        // Seen from there, the piece that is higher in the window stands in front.
        piece.GameObject.Elevation = AreUpsideDown ? piece.Body.Cell.Y / 100f : 0;
    }

    private void TakeAway(MultiplayerChessPiece piece)
    {
        if (!piece.IsAlive) return;
        board.RemovePiece(piece.Body);
        piece.GameObject.Destroy();
    }
}
