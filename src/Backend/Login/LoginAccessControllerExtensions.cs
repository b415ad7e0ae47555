namespace Pawnhollow.Backend;

public static class LoginAccessControllerExtensions
{
    public static bool LoggedInAndSessionValid(this ILoginAccessController controller) =>
        controller is { LoggedIn: true, SessionExpired: false };

    /// <summary>Before work that needs a token: refreshes it if it has run out, and sends no request otherwise.</summary>
    public static Task<IUserInfo> CheckOrRefreshSession(this ILoginAccessController controller, CancellationToken token = default)
    {
        if (!controller.LoggedIn) return Task.FromException<IUserInfo>(new LoginException("No session to refresh"));
        return controller.LoggedInAndSessionValid() ? Task.FromResult(controller.CurrentUser!) : controller.RefreshSession(token);
    }
}
