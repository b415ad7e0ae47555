using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Tells the login page whether a pupil or an adult signs in.</summary>
public sealed class OAuthUserTypeParameterBinder(OAuthSettings settings) : IUserTypeObserver
{
    public void OnUserType(UserType userType) =>
        settings.AdditionalAuthorizationParameters["user_type"] = userType == UserType.Student ? "profile" : "user";
}
