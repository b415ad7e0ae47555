namespace Pawnhollow.Backend;

public static class OAuthManagerExtensions
{
    /// <summary>Makes the token of a user worthless who has signed out. Should the server not hear of it, he is gone all the same.</summary>
    public static async Task GiveBack(this IOAuthManager manager, AuthorizationToken given, Log log)
    {
        try
        {
            await manager.RevokeToken(given);
        }
        catch (OAuthException exception)
        {
            log.Warn($"The server has not heard that somebody has signed out: {exception.Message}");
        }
    }
}
