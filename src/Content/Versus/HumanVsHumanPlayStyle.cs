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

    protected override void Created() => controller.PlayerSwitched += async board =>
    {
        if (settings.MatchType != MatchType.HumanVsHuman) return;
        var isWhite = board.IsWhiteToMove;
        var isOpposite = !IsPlayersOnSameSide && !isWhite;
        await next.Announce(isWhite, settings.Side(isWhite).SkinFor(isWhite), isOpposite, meanwhile: () => Turn(isWhite));
    };

    private async Task Turn(bool isWhite)
    {
        view.AreUpsideDown = !IsPlayersOnSameSide && !isWhite;
        await view.Turn(IsPlayersOnSameSide && !isWhite);
    }

    /// <summary>The same at once, for two who have changed seats.</summary>
    private void Settle(bool isWhite)
    {
        view.AreUpsideDown = !IsPlayersOnSameSide && !isWhite;
        _ = view.Turn(IsPlayersOnSameSide && !isWhite, seconds: 0);
    }
}
