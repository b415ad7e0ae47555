using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Lets failures be told with who was signed in and who was about to play, by their ids.</summary>
public sealed class CrashReportMetadataUpdater(CrashReportMetadata metadata, ILoginAccessController login, UserTypeManager userTypes,
    IProfileManager children) : IStartable, IDisposable
{
    private const string Nobody = "none";

    private IDisposable? subscription;

    public void Start()
    {
        login.CurrentUserChanged += Tell;
        subscription = children.Subscribe(state => metadata.Set("currentProfile", string.IsNullOrEmpty(state.Current) ? Nobody : state.Current));
        Tell(login.CurrentUser);
    }

    public void Dispose()
    {
        login.CurrentUserChanged -= Tell;
        subscription?.Dispose();
    }

    private void Tell(IUserInfo? user)
    {
        metadata.Set("userid", user?.Id ?? Nobody);
        metadata.Set("usertype", user is null ? Nobody : userTypes.UserType.ToString());
    }
}
