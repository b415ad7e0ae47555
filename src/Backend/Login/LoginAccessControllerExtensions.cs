namespace Pawnhollow.Backend;

public static class LoginAccessControllerExtensions
{
    /// <summary>Call this before requests that need a token. Refreshes the token if it has expired; otherwise sends nothing.</summary>
    public static Task<IUserInfo> CheckOrRefreshToken(this ILoginAccessController controller, CancellationToken token = default)
    {
        if (!controller.LoggedIn) return Task.FromException<IUserInfo>(new LoginException("Can't refresh the token: no user is signed in."));
        return controller.TokenExpired ? controller.RefreshToken(token) : Task.FromResult(controller.CurrentUser!);
    }

    /// <summary>
    /// Signs the user out even if the children's progress could not be uploaded; it stays on the device until the user signs in again. Does
    /// nothing if no user is signed in.
    /// </summary>
    public static Task ForceLogout(this ILoginAccessController controller) =>
        controller.LoggedIn ? controller.Logout(forceLogout: true) : Task.CompletedTask;
}
