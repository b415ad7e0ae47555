namespace Pawnhollow.Content;

/// <summary>
/// Lets two players share one screen: announces the next player before each turn, and turns the board to that player. If they sit opposite
/// each other, only the pieces turn.
/// </summary>
internal sealed class HumanVsHumanPlayStyle : Component
{
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly NextPlayerView next = null!;

    private bool IsTwoPlayer => settings.MatchType == MatchType.HumanVsHuman;

    /// <inheritdoc cref="MultiplayerSettings.IsPlayersOnSameSide"/>
    public bool IsPlayersOnSameSide
    {
        get => settings.IsPlayersOnSameSide;
        set
        {
            settings.IsPlayersOnSameSide = value;
            if (controller.Board is { } board && controller.IsPlaying) Face(board.IsWhiteToMove);
        }
    }

    protected override void OnCreated()
    {
        controller.MatchStarted += board =>
        {
            if (IsTwoPlayer) Face(board.IsWhiteToMove);
            return Task.CompletedTask;
        };
        controller.PlayerSwitched += async board =>
        {
            if (!IsTwoPlayer) return;
            var isWhite = board.IsWhiteToMove;
            var isOpposite = !IsPlayersOnSameSide && !isWhite;
            await next.Announce(isWhite, settings.Side(isWhite).SkinFor(isWhite), isOpposite, meanwhile: () => view.Rotate(() => Face(isWhite)));
        };
    }

    /// <summary>Turns the board or the pieces towards the player whose turn it is.</summary>
    private void Face(bool isWhite) =>
        view.SetOrientation(isTurned: IsPlayersOnSameSide && !isWhite, areUpsideDown: !IsPlayersOnSameSide && !isWhite);
}
