using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Tells the page on which people sign in whether a pupil or a grown-up comes.</summary>
public sealed class OAuthUserTypeParameterBinder(OAuthSettings settings) : IUserTypeObserver
{
    public void OnUserType(UserType userType) =>
        settings.AdditionalAuthorizationParameters["user_type"] = userType == UserType.Student ? "profile" : "user";
}
