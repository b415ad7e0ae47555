using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// A chess position on which moves are made and undone. The match and the search use the same board, so only one thread may use it at a
/// time.
/// </summary>
public sealed class Board
{
    public const int WhiteIndex = 0;
    public const int BlackIndex = 1;

    /// <summary>
    /// The castling rights that remain after a move from or to each square. The start squares of kings and rooks remove some.
    /// </summary>
    private static readonly CastlingRights[] RightsKept = KeepRights();

    private readonly int[] squares = new int[64];
    private readonly ulong[] pieceBitboards = new ulong[Piece.TableSize];
    private readonly ulong[] colourBitboards = new ulong[2];
    private readonly List<GameState> history = new(64);
    private readonly List<Move> gameMoves = [];
    private GameState state;
    private bool? inCheck;

    public bool IsWhiteToMove { get; private set; }

    /// <summary>Number of plies since the game began.</summary>
    public int PlyCount { get; private set; }

    public GameState CurrentGameState => state;

    /// <summary>The moves played since the position was loaded, without those of a search.</summary>
    public IReadOnlyList<Move> AllGameMoves => gameMoves;

    /// <summary>The piece on each of the 64 squares.</summary>
    public ReadOnlySpan<int> Square => squares;

    /// <summary>The squares of each piece, indexed by piece number.</summary>
    public ReadOnlySpan<ulong> PieceBitboards => pieceBitboards;

    /// <summary>The occupied squares of each side.</summary>
    public ReadOnlySpan<ulong> ColourBitboards => colourBitboards;

    public ulong AllPiecesBitboard => colourBitboards[WhiteIndex] | colourBitboards[BlackIndex];

    public int MoveColour => IsWhiteToMove ? Piece.White : Piece.Black;

    public int OpponentColour => IsWhiteToMove ? Piece.Black : Piece.White;

    public int MoveColourIndex => IsWhiteToMove ? WhiteIndex : BlackIndex;

    public int OpponentColourIndex => IsWhiteToMove ? BlackIndex : WhiteIndex;

    /// <summary>Returns true if neither side can mate: two kings and at most one knight or bishop are left.</summary>
    public bool HasInsufficientMatingMaterial
    {
        get
        {
            var minors = Both(Piece.Knight) | Both(Piece.Bishop);
            return (AllPiecesBitboard ^ minors) == Both(Piece.King) && BitOperations.PopCount(minors) < 2;
        }
    }

    /// <summary>How often this position occurred before, with the same side to move, castling rights and en passant file.</summary>
    public int Repetitions
    {
        get
        {
            var count = 0;
            // No position can recur after a pawn move or a capture, and only every second one has the same side to move.
            var oldest = Math.Max(0, history.Count - 1 - state.FiftyMoveCounter);
            for (var i = history.Count - 5; i >= oldest; i -= 2)
                if (history[i].ZobristKey == state.ZobristKey) count++;
            return count;
        }
    }

    /// <summary>Sets up the position of a FEN text. If the text is invalid, throws and leaves the board unchanged.</summary>
    /// <exception cref="FormatException">Says which field is wrong and what was expected.</exception>
    public void LoadPosition(string fen)
    {
        var position = FenUtility.PositionFromFen(fen);

        var otherSideToMove = new Board();
        otherSideToMove.SetUp(position with { WhiteToMove = !position.WhiteToMove });
        if (otherSideToMove.IsInCheck())
        {
            throw new FormatException(
                $"The side to move (second field) of the FEN \"{fen}\" is wrong: the other king is in check, expected that side to move.");
        }

        SetUp(position);
    }

    /// <summary>Plays a legal move.</summary>
    /// <param name="move">One of the moves that the generator found for this position.</param>
    /// <param name="inSearch">Whether a search makes the move, so that it is not added to <see cref="AllGameMoves"/>.</param>
    public void MakeMove(Move move, bool inSearch)
    {
        var start = move.StartSquare;
        var target = move.TargetSquare;
        var captureSquare = CaptureSquare(move);
        var moved = squares[start];
        var captured = squares[captureSquare];
        var key = state.ZobristKey ^ Zobrist.SideToMove
            ^ Zobrist.EnPassantFile(state.EnPassantFile) ^ Zobrist.CastlingRights(state.CastlingRights);

        if (captured != Piece.None)
        {
            Lift(captureSquare);
            key ^= Zobrist.PieceOnSquare(captured, captureSquare);
        }

        var placed = move.IsPromotion ? Piece.MakePiece(move.PromotionPieceType, MoveColour) : moved;
        Lift(start);
        Place(placed, target);
        key ^= Zobrist.PieceOnSquare(moved, start) ^ Zobrist.PieceOnSquare(placed, target);

        if (move.MoveFlag == MoveFlag.Castle)
        {
            var (corner, besideKing) = RookOfCastle(target);
            var rook = Lift(corner);
            Place(rook, besideKing);
            key ^= Zobrist.PieceOnSquare(rook, corner) ^ Zobrist.PieceOnSquare(rook, besideKing);
        }

        IsWhiteToMove = !IsWhiteToMove;
        PlyCount++;
        inCheck = null;

        var enPassantFile = move.MoveFlag == MoveFlag.PawnTwoUp && CanTakeEnPassant(target) ? BoardHelper.FileIndex(target) + 1 : 0;
        var rights = state.CastlingRights & RightsKept[start] & RightsKept[target];
        var isIrreversible = captured != Piece.None || Piece.PieceType(moved) == Piece.Pawn;
        key ^= Zobrist.EnPassantFile(enPassantFile) ^ Zobrist.CastlingRights(rights);

        state = new GameState(
            Piece.PieceType(captured), enPassantFile, rights, isIrreversible ? 0 : state.FiftyMoveCounter + 1, key);
        history.Add(state);
        if (!inSearch) gameMoves.Add(move);
    }

    /// <summary>Undoes the last move. <paramref name="inSearch"/> must have the same value as when the move was made.</summary>
    public void UnmakeMove(Move move, bool inSearch)
    {
        IsWhiteToMove = !IsWhiteToMove;
        var target = move.TargetSquare;

        var placed = Lift(target);
        Place(move.IsPromotion ? Piece.MakePiece(Piece.Pawn, MoveColour) : placed, move.StartSquare);
        if (state.CapturedPieceType != Piece.None)
            Place(Piece.MakePiece(state.CapturedPieceType, OpponentColour), CaptureSquare(move));
        if (move.MoveFlag == MoveFlag.Castle)
        {
            var (corner, besideKing) = RookOfCastle(target);
            Place(Lift(besideKing), corner);
        }

        history.RemoveAt(history.Count - 1);
        state = history[^1];
        PlyCount--;
        inCheck = null;
        if (!inSearch) gameMoves.RemoveAt(gameMoves.Count - 1);
    }

    /// <summary>Whether the side to move is in check.</summary>
    public bool IsInCheck() => inCheck ??= IsInCheck(AllPiecesBitboard);

    /// <summary>
    /// Shows a result that was not played out: sets the side to move and whether it is in check, but moves no piece. Load a position before
    /// the board is used for moves again.
    /// </summary>
    public void ForceEndState(bool isInCheck, bool isWhiteToMove)
    {
        inCheck = isInCheck;
        IsWhiteToMove = isWhiteToMove;
    }

    internal int KingSquare(int colourIndex) => BitOperations.TrailingZeroCount(pieceBitboards[Piece.King | colourIndex << 3]);

    /// <summary>The rooks and queens of one colour.</summary>
    internal ulong OrthogonalSliders(int colour) => pieceBitboards[Piece.Rook | colour] | pieceBitboards[Piece.Queen | colour];

    /// <summary>The bishops and queens of one colour.</summary>
    internal ulong DiagonalSliders(int colour) => pieceBitboards[Piece.Bishop | colour] | pieceBitboards[Piece.Queen | colour];

    private void SetUp(PositionInfo position)
    {
        Array.Clear(squares);
        Array.Clear(pieceBitboards);
        Array.Clear(colourBitboards);
        history.Clear();
        gameMoves.Clear();
        inCheck = null;

        for (var square = 0; square < 64; square++)
            if (position.Squares[square] != Piece.None) Place(position.Squares[square], square);
        IsWhiteToMove = position.WhiteToMove;
        PlyCount = (position.MoveCount - 1) * 2 + (IsWhiteToMove ? 0 : 1);

        var file = position.EnPassantFile;
        var enPassantFile = file > 0 && CanTakeEnPassant(BoardHelper.IndexFromCoord(file - 1, IsWhiteToMove ? 4 : 3)) ? file : 0;
        state = new GameState(Piece.None, enPassantFile, position.CastlingRights, position.FiftyMovePlyCount, ZobristKey: 0);
        state = state with { ZobristKey = Zobrist.CalculateZobristKey(this) };
        history.Add(state);
    }

    /// <summary>
    /// Returns true if the side to move may capture the pawn that just moved two squares. If not, the position counts as the same one as
    /// without en passant.
    /// </summary>
    private bool CanTakeEnPassant(int pawn)
    {
        var passed = pawn + (IsWhiteToMove ? 8 : -8);
        var attacksBack = IsWhiteToMove ? BitBoardUtility.BlackPawnAttacks : BitBoardUtility.WhitePawnAttacks;
        var takers = attacksBack[passed] & pieceBitboards[Piece.Pawn | MoveColour];
        while (takers != 0)
        {
            var taker = 1UL << BitBoardUtility.PopLsb(ref takers);
            if (!IsInCheck(AllPiecesBitboard ^ (taker | 1UL << pawn | 1UL << passed))) return true;
        }
        return false;
    }

    /// <summary>Returns true if the side to move would be in check with only these squares occupied.</summary>
    private bool IsInCheck(ulong occupied)
    {
        var king = KingSquare(MoveColourIndex);
        var enemy = OpponentColour;
        var pawnAttacks = (IsWhiteToMove ? BitBoardUtility.WhitePawnAttacks : BitBoardUtility.BlackPawnAttacks)[king];
        return (Magic.GetRookAttacks(king, occupied) & OrthogonalSliders(enemy)) != 0
            || (Magic.GetBishopAttacks(king, occupied) & DiagonalSliders(enemy)) != 0
            || (BitBoardUtility.KnightAttacks[king] & pieceBitboards[Piece.Knight | enemy]) != 0
            || (pawnAttacks & pieceBitboards[Piece.Pawn | enemy] & occupied) != 0;
    }

    /// <summary>
    /// The square of the captured piece: the target square, except for en passant, where the pawn stands beside the attacker.
    /// </summary>
    private static int CaptureSquare(Move move) => move.MoveFlag == MoveFlag.EnPassantCapture
        ? BoardHelper.IndexFromCoord(BoardHelper.FileIndex(move.TargetSquare), BoardHelper.RankIndex(move.StartSquare))
        : move.TargetSquare;

    private static (int Corner, int BesideKing) RookOfCastle(int kingTarget) =>
        BoardHelper.FileIndex(kingTarget) == 6 ? (kingTarget + 1, kingTarget - 1) : (kingTarget - 2, kingTarget + 1);

    private void Place(int piece, int square)
    {
        squares[square] = piece;
        Toggle(piece, square);
    }

    private int Lift(int square)
    {
        var piece = squares[square];
        squares[square] = Piece.None;
        Toggle(piece, square);
        return piece;
    }

    private void Toggle(int piece, int square)
    {
        var bit = 1UL << square;
        pieceBitboards[piece] ^= bit;
        colourBitboards[Piece.ColourIndex(piece)] ^= bit;
    }

    private ulong Both(int pieceType) => pieceBitboards[pieceType] | pieceBitboards[pieceType | Piece.Black];

    private static CastlingRights[] KeepRights()
    {
        var kept = new CastlingRights[64];
        Array.Fill(kept, CastlingRights.All);
        kept[BoardHelper.SquareIndexFromName("a1")] = ~CastlingRights.WhiteQueenside;
        kept[BoardHelper.SquareIndexFromName("e1")] = ~(CastlingRights.WhiteKingside | CastlingRights.WhiteQueenside);
        kept[BoardHelper.SquareIndexFromName("h1")] = ~CastlingRights.WhiteKingside;
        kept[BoardHelper.SquareIndexFromName("a8")] = ~CastlingRights.BlackQueenside;
        kept[BoardHelper.SquareIndexFromName("e8")] = ~(CastlingRights.BlackKingside | CastlingRights.BlackQueenside);
        kept[BoardHelper.SquareIndexFromName("h8")] = ~CastlingRights.BlackKingside;
        return kept;
    }
}
