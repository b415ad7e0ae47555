namespace Pawnhollow.Content;

/// <summary>
/// Plays sounds when a rival moves, and when a king is in check or checkmated. Against a rival, the player's king has its own sounds for
/// that.
/// </summary>
internal sealed class MatchSounds : Component
{
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerSettings settings = null!;

    protected override void OnCreated()
    {
        controller.MoveMade += played =>
        {
            var isWhite = !played.Board.IsWhiteToMove;
            if (!settings.Side(isWhite).IsHuman) Game.Sounds.Play("effects/answer");
            return Task.CompletedTask;
        };
        controller.PlayerSwitched += board =>
        {
            if (board.IsInCheck()) Game.Sounds.Play(IsOwn(board.IsWhiteToMove) ? "effects/danger" : "effects/check");
            return Task.CompletedTask;
        };
        controller.MatchEnded += winner =>
        {
            if (winner != Winner.Draw) Game.Sounds.Play(IsOwn(winner == Winner.Black) ? "effects/checkmate-own" : "effects/checkmate");
            return Task.CompletedTask;
        };
    }

    private bool IsOwn(bool isWhite) => settings.MatchType == MatchType.HumanVsAI && settings.Side(isWhite).IsHuman;
}
