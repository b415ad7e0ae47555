namespace Pawnhollow;

/// <summary>
/// Like <see cref="BoardWorldTransitioner"/>, but asks adults for an app review the first time. The player continues whatever the result
/// is.
/// </summary>
[Stored("BoardWorldTransitionerTriggeringRateApp")]
public sealed class BoardWorldTransitionerTriggeringRateApp : BoardWorldTransitioner
{
    [Inject(Optional = true)] private readonly IRateApp? rateApp = null;
    [Stored("hasAsked")] private bool hasAsked;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (!hasAsked && rateApp is { IsRequestRateAppEnabled: true }) _ = Run(() => AskFirst(piece, board));
        else Leave(piece, board);
        await Frame();
    }

    private async Task AskFirst(BoardPiece piece, Board board)
    {
        hasAsked = true;
        // Keeps the position before the move: if the game is closed during the question, the player can enter the gate again.
        board.Controller?.SetDownPlaySession();
        try
        {
            Game.Log.Info($"Result of the review request: {await rateApp!.RequestRateApp()}");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, "The review request failed. The player continues to the next part");
        }
        Leave(piece, board);
    }
}
