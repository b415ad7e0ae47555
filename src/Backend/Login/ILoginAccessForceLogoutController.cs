namespace Pawnhollow.Backend;

/// <summary>Signs out also a user whose children could not be sent. What these have stays on the device until they come back.</summary>
public interface ILoginAccessForceLogoutController
{
    Task<IUserInfo> ForceLogout();
}
