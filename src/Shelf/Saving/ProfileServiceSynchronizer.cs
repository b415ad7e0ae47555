namespace Pawnhollow.Shelf;

/// <summary>
/// Synchronises the nickname of a profile with the server. Uploads it if it was changed here since the last synchronisation.
/// </summary>
public sealed class ProfileServiceSynchronizer(IProfile profile, IProfileService service, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null) : SynchronizerBase(services, triggers)
{
    private string cachedNickname = profile.Nickname;

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        var here = profile.Nickname;
        if (state == SynchronizationState.Synchronized && here != cachedNickname)
        {
            await service.Update(profile);
            cachedNickname = here;
            return;
        }
        cachedNickname = (await service.Get(profile.Id)).Nickname;
        // If the profile was renamed during the request, keep the new name; the next synchronisation uploads it.
        if (profile.Nickname == here) profile.Nickname = cachedNickname;
    }
}
