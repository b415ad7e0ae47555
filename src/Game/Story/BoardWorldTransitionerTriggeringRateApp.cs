namespace Pawnhollow;

/// <summary>
/// Leads to another part of the world, and the first time asks grown-ups for a review before that. Whatever comes of it, the child goes on.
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
        try
        {
            Game.Log.Info($"requesting review result: {await rateApp!.RequestRateApp()}");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, "requesting review");
        }
        Leave(piece, board);
    }
}
