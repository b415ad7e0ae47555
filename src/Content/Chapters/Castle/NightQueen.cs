namespace Pawnhollow.Content;

/// <summary>
/// Says "check" to a piece that stops where she looks, and sends it back. While the player is on her board, threat markers show these
/// cells.
/// </summary>
public sealed class NightQueen : Component, ICustomCapture
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly BoardPiece piece = null!;

    public async Task Catch(BoardPiece caught, Cell from)
    {
        piece.Animator?.LookAt(caught.GameObject.WorldPosition);
        piece.Mood = Mood.Angry;
        Game.Sounds.Play("check");
        await caught.SendBack(from, GameObject.WorldPosition);
        piece.Mood = Mood.Calm;
    }

    protected override void Update() =>
        piece.DisplayHint = players.Player is { } player && piece.Sensor?.IsInSensors(player.BoardPiece.Cell) != false;
}
