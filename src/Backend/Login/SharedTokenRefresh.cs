using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Lets all who need a new token in place of the same one wait for one request: two at once would use the same refresh token twice.</summary>
public sealed class SharedTokenRefresh(RoutineScope routineScope, Game game)
{
    private AuthorizationToken? token;
    private Routine<ServiceException?>? request;

    /// <summary>Neither who stops waiting nor the end of the game ends the request, or the new token would be lost.</summary>
    /// <param name="current">The token that has run out. What becomes of that of another user says nothing about it.</param>
    /// <param name="refresh">Asks for the next one, if no other caller has done so yet.</param>
    /// <param name="end">Gives up waiting.</param>
    public async Task Join(AuthorizationToken current, Func<Task> refresh, CancellationToken end)
    {
        if (request is not { IsRunning: true } || token != current)
        {
            (token, request) = (current, routineScope.Run(() => Try(refresh)));
            game.FinishBeforeExit(request);
        }
        if (await Until(request.AsTask(), end) is { } failure) throw failure;
    }

    /// <summary>What stood in the way. When all have stopped waiting, that is no failure of the game.</summary>
    private static async Task<ServiceException?> Try(Func<Task> refresh)
    {
        try
        {
            await refresh();
            return null;
        }
        catch (ServiceException exception)
        {
            return exception;
        }
    }
}
