/*
 * Turns the rook's capture rules into a guard on the player's piece, with tall grass as cover for
 * pawns. CanBehave must hold before Behave builds the move, and Catch then plays the capture.
 */
namespace Pawnhollow.Content;

/// <summary>A night rook who looks along his lines. He sees each piece in the tall grass except a pawn, which is too small.</summary>
public sealed class NightRook : BoardPieceBehavior, IThreat, ICustomCapture
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece rook = null!;

    private HashSet<Cell> grass = [];

    /// <summary>
    /// A pawn "p" arriving on a grass cell is spared before CanTake is asked; a knight "n" there,
    /// or a pawn on open ground, still depends on CanTake.
    /// </summary>
    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        !(HidingGrass.Hides(pieceArrival.PieceName) && grass.Contains(pieceArrival.To)) && rook.CanTake(pieceArrival, board);

    public override bool CanBehave(BoardPiece piece, Board board) =>
        players.Player is { } player && rook.Threatens(player.BoardPiece, board);

    /// <summary>
    /// Needs a player to exist, which CanBehave has checked.
    /// </summary>
    public override Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        Task.FromResult<BoardMove?>(new BoardMove(piece, board, piece.Cell, players.Player!.BoardPiece.Cell));

    public async Task Catch(BoardPiece caught, Cell from)
    {
        rook.Animator?.LookAt(caught.GameObject.WorldPosition);
        rook.Mood = Mood.Angry;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "visor");
        Game.Sounds.PlayAt(caught.GameObject.WorldPosition, "danger");
        // Awaited, so that he stays angry until the piece is back.
        await caught.SendBack(from, GameObject.WorldPosition);
        rook.Mood = Mood.Calm;
    }

    /// <summary>
    /// Cells are collected here once, so grass placed later gives no cover.
    /// </summary>
    protected override void OnStarted() => grass = [.. GameObject.Scene.All<HidingGrass>().Select(one => one.BoardPiece!.Cell)];
}
