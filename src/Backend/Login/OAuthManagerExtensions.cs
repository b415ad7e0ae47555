using Pawnhollow.Core;

namespace Pawnhollow.Backend;

public static class OAuthManagerExtensions
{
    /// <summary>Delay before the first retry, in seconds.</summary>
    private const double FirstRetryDelay = 15;

    /// <summary>Longest delay between two retries, in seconds.</summary>
    private const double MaxRetryDelay = 300;

    /// <summary>
    /// Revokes the token of a user who has signed out. Retries until it succeeds or the game closes, with a last attempt then. The token is
    /// not saved for a later session, because other people may use this computer.
    /// </summary>
    public static void RevokeInBackground(this IOAuthManager manager, AuthorizationToken revoked, RoutineScope routineScope, Game game) =>
        game.FinishBeforeExit(routineScope.Run(async () =>
    {
        for (var delay = FirstRetryDelay; !await manager.TryToRevoke(revoked, game.Log) && !game.IsEnding; delay = Math.Min(2 * delay, MaxRetryDelay))
            await Until(() => game.IsEnding, delay);
    }));

    /// <summary>
    /// Returns true if no retry is needed: the token is revoked, or the server rejected the request for good (4xx except 408 and 429).
    /// </summary>
    private static async Task<bool> TryToRevoke(this IOAuthManager manager, AuthorizationToken revoked, Log log)
    {
        try
        {
            await manager.RevokeToken(revoked);
            return true;
        }
        catch (OAuthException exception)
        {
            log.Warn($"Revoking the token failed, so it is still valid on the server: {exception.Message}");
            return exception.InnerException is WebRequestException { StatusCode: >= 400 and < 500 and not 408 and not 429 };
        }
    }
}
