namespace Pawnhollow.Shelf;

/// <summary>Keeps the name of a child in line with the list on the server. One that was changed here since both agreed is sent.</summary>
public sealed class ProfileServiceSynchronizer(IProfile profile, IProfileService service, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null) : SynchronizerBase(services, triggers)
{
    private string cachedNickname = profile.Nickname;

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        var here = profile.Nickname;
        try
        {
            if (state == SynchronizationState.Synchronized && here != cachedNickname)
            {
                await service.Update(profile);
                cachedNickname = here;
                return;
            }
            cachedNickname = (await service.Get(profile.Id)).Nickname;
        }
        catch (ServiceException exception)
        {
            throw new SynchronizationException(state, exception);
        }
        // Who renames the child meanwhile is sent the next time.
        if (profile.Nickname == here) profile.Nickname = cachedNickname;
    }
}
