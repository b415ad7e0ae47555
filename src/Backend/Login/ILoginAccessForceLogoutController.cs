namespace Pawnhollow.Backend;

/// <summary>Signs out also somebody whose children could not be sent. What they have stays on the device until they come back.</summary>
public interface ILoginAccessForceLogoutController
{
    Task<IUserInfo> ForceLogout();
}
