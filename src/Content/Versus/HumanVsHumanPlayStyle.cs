namespace Pawnhollow.Content;

/// <summary>
/// Lets two children play on one screen. Each time one sees who is next, and the board is turned to him. Where the two sit opposite each
/// other the board stays as it is, and only the pieces turn.
/// </summary>
internal sealed class HumanVsHumanPlayStyle : Component
{
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly NextPlayerView next = null!;

    private bool IsForTwo => settings.MatchType == MatchType.HumanVsHuman;

    /// <inheritdoc cref="MultiplayerSettings.IsPlayersOnSameSide"/>
    public bool IsPlayersOnSameSide
    {
        get => settings.IsPlayersOnSameSide;
        set
        {
            settings.IsPlayersOnSameSide = value;
            if (controller.Board is { } board && controller.IsPlaying) Settle(board.IsWhiteToMove);
        }
    }

    protected override void Created()
    {
        controller.MatchStarted += board =>
        {
            if (IsForTwo) Settle(board.IsWhiteToMove);
            return Task.CompletedTask;
        };
        controller.PlayerSwitched += async board =>
        {
            if (!IsForTwo) return;
            var isWhite = board.IsWhiteToMove;
            var isOpposite = !IsPlayersOnSameSide && !isWhite;
            await next.Announce(isWhite, settings.Side(isWhite).SkinFor(isWhite), isOpposite, meanwhile: () => Turn(isWhite));
        };
    }

    private async Task Turn(bool isWhite, double seconds = MultiplayerBoard.TurningTime)
    {
        view.AreUpsideDown = !IsPlayersOnSameSide && !isWhite;
        await view.Turn(IsPlayersOnSameSide && !isWhite, seconds);
    }

    /// <summary>The same at once, at the beginning and for two who have changed seats.</summary>
    private void Settle(bool isWhite) => _ = Turn(isWhite, seconds: 0);
}
