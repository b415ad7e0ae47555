using Pawnhollow.Core;

namespace Pawnhollow.Backend;

public static class OAuthManagerExtensions
{
    /// <summary>In seconds.</summary>
    private const double FirstPause = 15;

    /// <inheritdoc cref="FirstPause"/>
    private const double LongestPause = 300;

    /// <summary>
    /// Makes the token of a user worthless who has signed out. He is gone all the same: what the server has not heard is told again as long as the
    /// game runs, also when that ends. Nothing of it is kept, since others may use this computer.
    /// </summary>
    public static void RevokeInBackground(this IOAuthManager manager, AuthorizationToken given, RoutineScope routineScope, Game game) => game.FinishBeforeExit(routineScope.Run(async () =>
    {
        for (var pause = FirstPause; !await manager.TryToRevoke(given, game.Log) && !game.IsEnding; pause = Math.Min(2 * pause, LongestPause))
            await Until(() => game.IsEnding, pause);
    }));

    /// <summary>Whether nothing is left to say: the server has heard of it, or wants to hear nothing.</summary>
    private static async Task<bool> TryToRevoke(this IOAuthManager manager, AuthorizationToken given, Log log)
    {
        try
        {
            await manager.RevokeToken(given);
            return true;
        }
        catch (OAuthException exception)
        {
            log.Warn($"The server has not heard that somebody has signed out: {exception.Message}");
            return exception.InnerException is WebRequestException { StatusCode: >= 400 and < 500 and not 408 and not 429 };
        }
    }
}
