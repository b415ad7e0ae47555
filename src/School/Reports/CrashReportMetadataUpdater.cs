/*
 * Keeps the user and profile entries of crash reports current: Start hooks the login event and the
 * profile state, and Dispose unhooks both. A missing id is written as "none", which overwrites the
 * id of an earlier user or profile.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Adds the ids of the signed-in user and of the selected profile to crash reports.</summary>
public sealed class CrashReportMetadataUpdater(CrashReportMetadata metadata, ILoginAccessController login, UserTypeManager userTypes,
    IProfileManager children) : IStartable, IDisposable
{
    private const string None = "none";

    private IDisposable? subscription;

    public void Start()
    {
        login.CurrentUserChanged += SetUser;
        subscription = children.Subscribe(state => metadata.Set("currentProfile", string.IsNullOrEmpty(state.Current) ? None : state.Current));
        // A sign-in before Start raised no event for this handler, so the present user is written
        // directly.
        SetUser(login.CurrentUser);
    }

    public void Dispose()
    {
        login.CurrentUserChanged -= SetUser;
        subscription?.Dispose();
    }

    private void SetUser(IUserInfo? user)
    {
        metadata.Set("userid", user?.Id ?? None);
        metadata.Set("usertype", user is null ? None : userTypes.UserType.ToString());
    }
}
