using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>Displays the position of a match and animates each move. The board can be rotated for black.</summary>
public sealed class MultiplayerBoard : Component
{
    /// <summary>Delay between the first and the last piece when they fold before the board turns, in seconds.</summary>
    private const double FoldingDelay = 0.09;

    /// <summary>Delay between the first and the last piece when they pop up after the board has turned, in seconds.</summary>
    private const double RisingDelay = 0.24;

    /// <summary>Delay between the first and the last piece when they leave the board at the end, in seconds.</summary>
    private const double LeavingDelay = 0.24;

    /// <summary>Speed of the pop-up animation after a turn, relative to the start of a match.</summary>
    private const float TurningPace = 2;

    /// <summary>The speed factor of a long move is its number of cells divided by this, so that the match does not wait for it.</summary>
    private const float LongestWalk = 2.5f;

    /// <summary>Volume of the sounds when pieces appear and leave. Only some pieces play one.</summary>
    private const float PopVolume = 0.4f;

    /// <summary>Y position of pieces that have left the board over the near edge.</summary>
    private const float Before = 0.05f;

    /// <summary>Y position of pieces that have left the board over the far edge.</summary>
    private const float Behind = 7.52f;

    private readonly List<MultiplayerChessPiece> pieces = [];

    /// <summary>The first touch since <see cref="NextTouch"/> was called.</summary>
    private SquareTouch? touched;

    [Inject] private readonly AudioSystem audio = null!;

    [Self] private readonly Rules.Board board = null!;

    /// <summary>Raised when the board has been rotated.</summary>
    public event Action? Rotated;

    /// <summary>Raised when all pieces have been removed.</summary>
    public event Action? Cleared;

    public IReadOnlyList<MultiplayerChessPiece> Pieces => pieces;

    public PieceSkin WhiteSkin { get; set; } = new();

    public PieceSkin BlackSkin { get; set; } = new() { Colours = "night" };

    /// <summary>Creates the particles of a promotion.</summary>
    public Func<GameObject>? Sparks { get; init; }

    /// <summary>Whether the board is shown from black's side.</summary>
    public bool IsRotated { get; private set; }

    /// <summary>Whether all pieces are upside down, for a player on the other side of the screen.</summary>
    public bool IsUpsideDown { get; private set; }

    /// <summary>The cell on which a square is shown, with the current rotation.</summary>
    public Cell CellOf(int square)
    {
        var cell = new Cell(BoardHelper.FileIndex(square), BoardHelper.RankIndex(square));
        return IsRotated ? new Cell(7, 7) - cell : cell;
    }

    public MultiplayerChessPiece? PieceOn(int square) => pieces.Find(piece => piece.Square == square);

    /// <summary>The piece that is shown on a cell, with the current rotation.</summary>
    public MultiplayerChessPiece? PieceAt(Cell cell) => pieces.Find(piece => piece.Body.Cell == cell);

    /// <summary>Waits for the next touch of the board. Touches while no caller waits are ignored.</summary>
    public async Task<SquareTouch> NextTouch()
    {
        touched = null;
        await Until(() => touched is not null);
        return touched!.Value;
    }

    /// <summary>Replaces all pieces by those of a position.</summary>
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
        foreach (var piece in pieces) Remove(piece);
        pieces.Clear();
        Cleared.Raise();
    }

    /// <summary>Sets the side from which the board is shown, without animation.</summary>
    public void SetOrientation(bool isTurned, bool areUpsideDown)
    {
        var hasTurned = IsRotated != isTurned;
        (IsRotated, IsUpsideDown) = (isTurned, areUpsideDown);
        foreach (var piece in pieces) Place(piece, piece.Square);
        if (hasTurned) Rotated.Raise();
    }

    /// <summary>
    /// Rotates the board with an animation: all pieces fold flat, row by row, and pop up on their new cells. No piece slides across the
    /// board.
    /// </summary>
    /// <param name="face">Called while no piece is visible; must rotate the board by <see cref="SetOrientation"/>.</param>
    public async Task Rotate(Action face)
    {
        foreach (var animation in GameObject.Scene.All<CapturedPieceAnimation>().ToArray()) animation.Hurry();
        // The animation runs from the near row to the far one, and slightly from left to right.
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

    /// <summary>Lets all pieces pop up, row by row from both edges.</summary>
    public Task ShowPieces() => All(pieces.Select(async piece =>
    {
        piece.GameObject.Scale = default;
        await Seconds(0.04 * CellOf(piece.Square).X + 0.1 * Math.Min(CellOf(piece.Square).Y, 7 - CellOf(piece.Square).Y));
        if (CellOf(piece.Square).Y == 0) audio.PlayAtCamera("effects/pop", PopVolume);
        await piece.PopUp();
    }));

    /// <summary>Lets all pieces hop off the board over the edge of their side, nearest pieces first.</summary>
    public Task HidePieces() => All(pieces.GroupBy(piece => piece.IsWhite != IsRotated).SelectMany(side =>
    {
        var edge = side.Key ? Before : Behind;
        var row = side.OrderBy(piece => MathF.Abs(piece.GameObject.Position.Y - edge)).ThenBy(piece => piece.GameObject.Position.X).ToArray();
        return row.Select(async (piece, number) =>
        {
            await Seconds(LeavingDelay * number / row.Length);
            if (number % 4 == 0) audio.PlayAtCamera("effects/hop", PopVolume);
            await piece.HopOff(new Vector2(piece.GameObject.WorldPosition.X, edge));
        });
    }));

    /// <summary>Animates a move with its capture, castling or promotion.</summary>
    public async Task ShowMove(PlayedMove played)
    {
        var (position, move) = played;
        var piece = PieceOn(move.StartSquare)!;
        if (move.MoveFlag == MoveFlag.Castle) await Castle(piece, move);
        else await MovePiece(piece, move);
        if (move.IsPromotion) await Promote(piece, move.PromotionPieceType);
        ShowKings(position);
    }

    /// <summary>Updates the faces of the kings: a king in check looks worried.</summary>
    private void ShowKings(ChessEngine.Board position)
    {
        foreach (var king in pieces.Where(piece => Piece.PieceType(piece.PieceType) == Piece.King))
            king.Body.Mood = king.IsWhite == position.IsWhiteToMove && position.IsInCheck() ? Mood.Check : Mood.Calm;
    }

    /// <summary>Shows the result in the faces of the kings. After a draw both are calm.</summary>
    public void ShowKingsAtEnd(Winner winner)
    {
        foreach (var king in pieces.Where(piece => Piece.PieceType(piece.PieceType) == Piece.King))
            king.Body.Mood = winner == Winner.Draw ? Mood.Calm : king.IsWhite == (winner == Winner.White) ? Mood.Happy : Mood.CheckMate;
    }

    protected override void OnCreated() => board.CellTouched += touch =>
    {
        var cell = Cell.At(touch.Point);
        if (cell is not { X: >= 0 and < 8, Y: >= 0 and < 8 }) return;
        // The head of a piece reaches into the cell behind it.
        var front = cell - new Cell(0, IsUpsideDown ? -1 : 1);
        var isOnHead = ChessUtils.IsOnHead(front, touch.Point, IsUpsideDown);
        touched ??= new SquareTouch(SquareOf(cell), isOnHead ? PieceAt(front)?.Square : null);
    };

    private int SquareOf(Cell cell) => IsRotated ? 63 - (cell.Y * 8 + cell.X) : cell.Y * 8 + cell.X;

    private async Task MovePiece(MultiplayerChessPiece piece, Move move)
    {
        var (from, to) = (CellOf(move.StartSquare), CellOf(move.TargetSquare));
        var capturedSquare = move.MoveFlag == MoveFlag.EnPassantCapture
            ? BoardHelper.IndexFromCoord(BoardHelper.FileIndex(move.TargetSquare), BoardHelper.RankIndex(move.StartSquare))
            : move.TargetSquare;
        var speed = MathF.Max(1.25f, (to - from).Steps / LongestWalk);
        var animator = piece.Body.Animator!;
        if (PieceOn(capturedSquare) is { } captured)
        {
            var place = CellOf(capturedSquare);
            await animator.Attack(from.Centre, place.Centre, captured.Body, speed);
            pieces.Remove(captured);
            Remove(captured);
            if (place != to) await animator.Move(place.Centre, to.Centre, speed);
        }
        else
        {
            await animator.Move(from.Centre, to.Centre, speed);
        }
        Place(piece, move.TargetSquare);
    }

    /// <summary>Animates castling: the king walks two squares, then the rook leaps over it.</summary>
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
        audio.PlayAtCamera("effects/promotion");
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
        piece.GameObject.Rotation = IsUpsideDown ? 180 : 0;
        // Upside down, the piece that is higher in the window must be in front.
        piece.GameObject.Elevation = IsUpsideDown ? piece.Body.Cell.Y / 100f : 0;
    }

    private void Remove(MultiplayerChessPiece piece)
    {
        if (!piece.IsAlive) return;
        board.RemovePiece(piece.Body);
        piece.GameObject.Destroy();
    }
}
