namespace Pawnhollow.Shell;

/// <summary>
/// Keeps name, face and birthday of a child in line with the server. What somebody has changed here is sent, also days later; else what the
/// server knows holds.
/// </summary>
public sealed class ProfileDataSynchronizer(IProfile profile, IProfileService service, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null) : SynchronizerBase(services, triggers)
{
    public override string ToString() => $"{base.ToString()}({profile.Id})";

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        var (name, known) = (profile.Nickname, profile.Family);
        try
        {
            var there = known.IsChanged ? await service.Update(profile) : await service.Get(profile.Id);
            // Who changes the child meanwhile is sent the next time.
            if (profile.Nickname != name || !profile.Family.Equals(known)) return;
            if (known.IsChanged) profile.Family = known with { IsChanged = false };
            else (profile.Nickname, profile.Family) = (there.Nickname, there.Family);
        }
        catch (Exception exception) when (exception is BackendExceptionBase or LoginAccessException or UnreadableDataException)
        {
            throw new SynchronizationException(state, exception);
        }
    }
}
