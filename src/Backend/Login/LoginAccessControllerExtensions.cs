namespace Pawnhollow.Backend;

public static class LoginAccessControllerExtensions
{
    /// <summary>Before work that needs a token: refreshes it if it has run out, and sends no request otherwise.</summary>
    public static Task<IUserInfo> CheckOrRefreshToken(this ILoginAccessController controller, CancellationToken token = default)
    {
        if (!controller.LoggedIn) return Task.FromException<IUserInfo>(new LoginException("No session to refresh"));
        return controller.TokenExpired ? controller.RefreshToken(token) : Task.FromResult(controller.CurrentUser!);
    }

    /// <summary>
    /// Signs a user out at once, also when his children could not be sent: what these have stays on the device until they come back. Does
    /// nothing when he has gone by himself.
    /// </summary>
    public static Task ForceLogout(this ILoginAccessController controller) =>
        controller.LoggedIn ? controller.Logout(forceLogout: true) : Task.CompletedTask;
}
