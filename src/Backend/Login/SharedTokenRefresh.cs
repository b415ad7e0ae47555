using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Shares one refresh request among all callers with the same expired token. Two requests would use the same refresh token twice.
/// </summary>
public sealed class SharedTokenRefresh(RoutineScope routineScope, Game game)
{
    private AuthorizationToken? token;
    private Routine<ServiceException?>? request;

    /// <summary>
    /// Starts the request or joins the running one. It continues if a caller cancels, and may finish when the game closes; otherwise the
    /// new token would be lost.
    /// </summary>
    /// <param name="current">The expired token. A request for another user's token is not shared.</param>
    /// <param name="refresh">Requests the new token; called only if no request for <paramref name="current"/> is running.</param>
    /// <param name="end">Stops waiting, but not the request.</param>
    public async Task Join(AuthorizationToken current, Func<Task> refresh, CancellationToken end)
    {
        if (request is not { IsRunning: true } || token != current)
        {
            (token, request) = (current, routineScope.Run(() => GetFailure(refresh)));
            game.FinishBeforeExit(request);
        }
        if (await Until(request.AsTask(), end) is { } failure) throw failure;
    }

    /// <summary>
    /// Returns the failure instead of throwing it: if all callers have stopped waiting, it must not be logged as an error of the game.
    /// </summary>
    private static async Task<ServiceException?> GetFailure(Func<Task> refresh)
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
