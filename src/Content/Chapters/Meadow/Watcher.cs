using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A night rook who looks along his lines. He sees crowns, battlements and ears over the tips of the tall grass, but not a pawn in it.
/// </summary>
public sealed class Watcher : BoardPieceBehavior, IThreat, ICatcher
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece rook = null!;

    private HashSet<Cell> grass = [];

    public bool Threatens(Visit visit, Board board) =>
        !(HidingGrass.Hides(visit.PieceName) && grass.Contains(visit.Cell)) && rook.CanTake(visit.Cell, board);

    public override bool CanBehave(BoardPiece piece, Board board) =>
        players.Player.Alive() is { } player && rook.Threatens(player.BoardPiece, board);

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        Task.FromResult<BoardMove?>(new BoardMove(piece, board, piece.Cell, players.Player!.BoardPiece.Cell));

    public async Task Catch(BoardPiece caught, Cell from)
    {
        rook.Animator?.LookAt(caught.Thing.WorldPosition);
        rook.Mood = Mood.Angry;
        Game.Sounds.PlayAt(Thing.WorldPosition, "visor");
        Game.Sounds.PlayAt(caught.Thing.WorldPosition, "danger");
        await caught.SendBack(from, Thing.WorldPosition);
        rook.Mood = Mood.Calm;
    }

    protected override void Started() => grass = [.. Thing.Scene.All<HidingGrass>().Select(one => one.BoardPiece!.Cell)];
}
