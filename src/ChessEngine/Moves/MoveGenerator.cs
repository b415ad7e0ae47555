namespace Pawnhollow.ChessEngine;

/// <summary>
/// Generates the legal moves of the side to move. First finds the attacked squares, the pinned pieces and the squares that stop a check, so
/// that no move has to be tried out.
/// </summary>
public sealed class MoveGenerator
{
    /// <summary>The most legal moves that a chess position can have.</summary>
    public const int MaxMoves = 218;

    private Board board = null!;
    private bool generateQuietMoves;
    private bool isWhiteToMove;
    private int friendlyColour;
    private int opponentColour;
    private int king;
    private ulong friendlyPieces;
    private ulong enemyPieces;
    private ulong allPieces;

    private bool inCheck;
    private bool inDoubleCheck;

    /// <summary>Squares to which a piece other than the king may move. In check, only those that block or capture the attacker.</summary>
    private ulong checkRayBitmask;

    /// <summary>The lines from the king to each enemy that pins a friendly piece, including the square of that enemy.</summary>
    private ulong pinRays;

    /// <summary>Allowed target squares: all, or only those of the opponent's pieces.</summary>
    private ulong moveTypeMask;

    public PromotionMode PromotionsToGenerate { get; set; } = PromotionMode.All;

    /// <summary>Squares attacked by the opponent, including those behind the king on the line of a check.</summary>
    internal ulong OpponentAttackMap { get; private set; }

    internal ulong OpponentPawnAttackMap { get; private set; }

    /// <summary>Returns the legal moves of a match. There are none if neither side can mate, because the match is over then.</summary>
    public Move[] GenerateMoves(Board board, bool includeQuietMoves = true) =>
        board.HasInsufficientMatingMaterial ? [] : GenerateMoves(board, stackalloc Move[MaxMoves], includeQuietMoves).ToArray();

    /// <summary>Returns the state of the match. A checkmate takes precedence over the fifty-move rule.</summary>
    public GameResult GetResult(Board board)
    {
        if (board.HasInsufficientMatingMaterial) return GameResult.InsufficientMaterial;
        if (GenerateMoves(board, stackalloc Move[MaxMoves], includeQuietMoves: true).IsEmpty)
            return InCheck() ? GameResult.Checkmate : GameResult.Stalemate;
        if (board.Repetitions >= 2) return GameResult.Repetition;
        return board.CurrentGameState.FiftyMoveCounter >= 100 ? GameResult.FiftyMoves : GameResult.Running;
    }

    /// <summary>Writes the legal moves into a buffer of <see cref="MaxMoves"/> and returns the part of it that they fill.</summary>
    /// <param name="includeQuietMoves">If false, generates only captures and promotions to a queen.</param>
    public Span<Move> GenerateMoves(Board board, Span<Move> moves, bool includeQuietMoves)
    {
        this.board = board;
        generateQuietMoves = includeQuietMoves;
        ReadBoard();
        FindAttacks();

        var list = new MoveList(moves);
        AddKingMoves(ref list);
        if (!inDoubleCheck)
        {
            AddSliderMoves(ref list);
            AddKnightMoves(ref list);
            AddPawnMoves(ref list);
        }
        return list.Moves;
    }

    /// <summary>Returns true if the side to move was in check in the position for which moves were last generated.</summary>
    public bool InCheck() => inCheck;

    /// <summary>The pieces that gave check in the position for which moves were last generated.</summary>
    public ulong Checkers() => inCheck ? checkRayBitmask & enemyPieces : 0;

    private void ReadBoard()
    {
        isWhiteToMove = board.IsWhiteToMove;
        friendlyColour = board.MoveColour;
        opponentColour = board.OpponentColour;
        king = board.KingSquare(board.MoveColourIndex);
        friendlyPieces = board.ColourBitboards[board.MoveColourIndex];
        enemyPieces = board.ColourBitboards[board.OpponentColourIndex];
        allPieces = friendlyPieces | enemyPieces;
        moveTypeMask = generateQuietMoves ? ~0UL : enemyPieces;
    }

    private void FindAttacks()
    {
        inCheck = inDoubleCheck = false;
        checkRayBitmask = pinRays = 0;

        var orthogonal = board.OrthogonalSliders(opponentColour);
        var diagonal = board.DiagonalSliders(opponentColour);
        var knights = Enemies(Piece.Knight);
        var pawns = Enemies(Piece.Pawn);

        // Ignore the king as a blocker: it can't escape by stepping back along the line of a check.
        var blockers = allPieces ^ 1UL << king;
        var attacks = BitBoardUtility.KingMoves[board.KingSquare(board.OpponentColourIndex)];
        for (var left = orthogonal; left != 0;) attacks |= Magic.GetRookAttacks(BitBoardUtility.PopLsb(ref left), blockers);
        for (var left = diagonal; left != 0;) attacks |= Magic.GetBishopAttacks(BitBoardUtility.PopLsb(ref left), blockers);
        for (var left = knights; left != 0;) attacks |= BitBoardUtility.KnightAttacks[BitBoardUtility.PopLsb(ref left)];
        OpponentPawnAttackMap = BitBoardUtility.PawnAttacks(pawns, !isWhiteToMove);
        OpponentAttackMap = attacks | OpponentPawnAttackMap;

        var snipers = (Magic.GetRookAttacks(king, enemyPieces) & orthogonal)
            | (Magic.GetBishopAttacks(king, enemyPieces) & diagonal);
        while (snipers != 0)
        {
            var sniper = BitBoardUtility.PopLsb(ref snipers);
            var between = PrecomputedMoveData.Between(king, sniper);
            var shields = between & friendlyPieces;
            if (shields == 0) AddCheck(between | 1UL << sniper);
            else if ((shields & (shields - 1)) == 0) pinRays |= between | 1UL << sniper;
        }

        var pawnAttacks = isWhiteToMove ? BitBoardUtility.WhitePawnAttacks : BitBoardUtility.BlackPawnAttacks;
        var leapers = (BitBoardUtility.KnightAttacks[king] & knights) | (pawnAttacks[king] & pawns);
        while (leapers != 0) AddCheck(1UL << BitBoardUtility.PopLsb(ref leapers));

        if (!inCheck) checkRayBitmask = ~0UL;
    }

    private void AddCheck(ulong ray)
    {
        inDoubleCheck = inCheck;
        inCheck = true;
        checkRayBitmask |= ray;
    }

    private void AddKingMoves(ref MoveList list)
    {
        list.AddAll(king, BitBoardUtility.KingMoves[king] & ~OpponentAttackMap & ~friendlyPieces & moveTypeMask);
        if (inCheck || !generateQuietMoves) return;

        var state = board.CurrentGameState;
        var home = isWhiteToMove ? 0 : 56;
        var mustBeEmpty = allPieces >> home;
        var mustBeSafe = OpponentAttackMap >> home;
        const ulong f1AndG1 = 0x60, c1AndD1 = 0x0C, b1ToD1 = 0x0E;
        if (state.HasKingsideCastleRight(isWhiteToMove) && ((mustBeEmpty | mustBeSafe) & f1AndG1) == 0)
            list.Add(new Move(king, home + 6, MoveFlag.Castle));
        if (state.HasQueensideCastleRight(isWhiteToMove) && (mustBeSafe & c1AndD1) == 0 && (mustBeEmpty & b1ToD1) == 0)
            list.Add(new Move(king, home + 2, MoveFlag.Castle));
    }

    private void AddSliderMoves(ref MoveList list)
    {
        var mask = ~friendlyPieces & checkRayBitmask & moveTypeMask;
        // A pinned piece can neither block a check nor capture the attacker.
        var movable = inCheck ? ~pinRays : ~0UL;

        for (var left = board.OrthogonalSliders(friendlyColour) & movable; left != 0;)
        {
            var square = BitBoardUtility.PopLsb(ref left);
            list.AddAll(square, Magic.GetRookAttacks(square, allPieces) & mask & PinLine(square));
        }
        for (var left = board.DiagonalSliders(friendlyColour) & movable; left != 0;)
        {
            var square = BitBoardUtility.PopLsb(ref left);
            list.AddAll(square, Magic.GetBishopAttacks(square, allPieces) & mask & PinLine(square));
        }
    }

    private void AddKnightMoves(ref MoveList list)
    {
        var mask = ~friendlyPieces & checkRayBitmask & moveTypeMask;
        for (var left = Friends(Piece.Knight) & ~pinRays; left != 0;)
        {
            var square = BitBoardUtility.PopLsb(ref left);
            list.AddAll(square, BitBoardUtility.KnightAttacks[square] & mask);
        }
    }

    private void AddPawnMoves(ref MoveList list)
    {
        const ulong rank1 = 0xFF, rank4 = rank1 << 24, rank5 = rank1 << 32, rank8 = rank1 << 56;
        var pawns = Friends(Piece.Pawn);
        var lastRank = isWhiteToMove ? rank8 : rank1;
        var push = isWhiteToMove ? 8 : -8;
        var captureA = isWhiteToMove ? 7 : -7;
        var captureB = isWhiteToMove ? 9 : -9;

        var pushes = BitBoardUtility.Shift(pawns, push) & ~allPieces;
        var capturesA = BitBoardUtility.Shift(pawns & NotOnEdge(captureA), captureA) & enemyPieces & checkRayBitmask;
        var capturesB = BitBoardUtility.Shift(pawns & NotOnEdge(captureB), captureB) & enemyPieces & checkRayBitmask;

        if (generateQuietMoves)
        {
            var doublePushes = BitBoardUtility.Shift(pushes, push) & ~allPieces & (isWhiteToMove ? rank4 : rank5);
            AddPawnMoves(ref list, pushes & checkRayBitmask & ~lastRank, push, MoveFlag.None);
            AddPawnMoves(ref list, doublePushes & checkRayBitmask, 2 * push, MoveFlag.PawnTwoUp);
        }
        AddPawnMoves(ref list, capturesA & ~lastRank, captureA, MoveFlag.None);
        AddPawnMoves(ref list, capturesB & ~lastRank, captureB, MoveFlag.None);
        AddPromotions(ref list, pushes & checkRayBitmask & lastRank, push);
        AddPromotions(ref list, capturesA & lastRank, captureA);
        AddPromotions(ref list, capturesB & lastRank, captureB);
        AddEnPassant(ref list, pawns, push);
    }

    private void AddPawnMoves(ref MoveList list, ulong targets, int offset, MoveFlag flag)
    {
        while (targets != 0)
        {
            var target = BitBoardUtility.PopLsb(ref targets);
            if (StaysOnPinLine(target - offset, target)) list.Add(new Move(target - offset, target, flag));
        }
    }

    private void AddPromotions(ref MoveList list, ulong targets, int offset)
    {
        while (targets != 0)
        {
            var target = BitBoardUtility.PopLsb(ref targets);
            var start = target - offset;
            if (!StaysOnPinLine(start, target)) continue;

            list.Add(new Move(start, target, MoveFlag.PromoteToQueen));
            if (!generateQuietMoves || PromotionsToGenerate == PromotionMode.QueenOnly) continue;
            list.Add(new Move(start, target, MoveFlag.PromoteToKnight));
            if (PromotionsToGenerate == PromotionMode.QueenAndKnight) continue;
            list.Add(new Move(start, target, MoveFlag.PromoteToRook));
            list.Add(new Move(start, target, MoveFlag.PromoteToBishop));
        }
    }

    private void AddEnPassant(ref MoveList list, ulong pawns, int push)
    {
        var file = board.CurrentGameState.EnPassantFile;
        if (file == 0) return;
        var target = BoardHelper.IndexFromCoord(file - 1, isWhiteToMove ? 5 : 2);
        var captured = target - push;
        if (!BitBoardUtility.ContainsSquare(checkRayBitmask, captured)) return;

        var attacksBack = isWhiteToMove ? BitBoardUtility.BlackPawnAttacks : BitBoardUtility.WhitePawnAttacks;
        for (var left = attacksBack[target] & pawns; left != 0;)
        {
            var start = BitBoardUtility.PopLsb(ref left);
            if (StaysOnPinLine(start, target) && !UncoversKing(start, captured, target))
                list.Add(new Move(start, target, MoveFlag.EnPassantCapture));
        }
    }

    /// <summary>
    /// Returns true if an en passant capture exposes the king. It removes two pawns from their lines at once, and neither counts as pinned.
    /// </summary>
    private bool UncoversKing(int start, int captured, int target)
    {
        var blockers = allPieces ^ (1UL << start | 1UL << captured | 1UL << target);
        return (Magic.GetRookAttacks(king, blockers) & board.OrthogonalSliders(opponentColour)) != 0
            || (Magic.GetBishopAttacks(king, blockers) & board.DiagonalSliders(opponentColour)) != 0;
    }

    private bool StaysOnPinLine(int start, int target) => BitBoardUtility.ContainsSquare(PinLine(start), target);

    /// <summary>Returns the squares to which a piece may move without exposing its king.</summary>
    private ulong PinLine(int square) =>
        BitBoardUtility.ContainsSquare(pinRays, square) ? PrecomputedMoveData.AlignMask(king, square) : ~0UL;

    /// <summary>Returns the squares from which a pawn capture in this direction stays on the board: all except one edge file.</summary>
    private static ulong NotOnEdge(int captureOffset) => ~Bits.FileMask[captureOffset is 7 or -9 ? 0 : 7];

    private ulong Friends(int pieceType) => board.PieceBitboards[pieceType | friendlyColour];

    private ulong Enemies(int pieceType) => board.PieceBitboards[pieceType | opponentColour];

    /// <summary>Fills a buffer of moves from its start.</summary>
    private ref struct MoveList(Span<Move> buffer)
    {
        private readonly Span<Move> buffer = buffer;
        private int count;

        public readonly Span<Move> Moves => buffer[..count];

        public void Add(Move move) => buffer[count++] = move;

        public void AddAll(int start, ulong targets)
        {
            while (targets != 0) Add(new Move(start, BitBoardUtility.PopLsb(ref targets)));
        }
    }
}
