namespace Pawnhollow.Family;

/// <summary>
/// Keeps name, face and birthday of a child in line with the server. What somebody has changed here is sent, also days later; else what the
/// server knows holds. A copy lies in the cloud, for when the server keeps silent.
/// </summary>
public sealed class ProfileDataSynchronizer(IProfile profile, IProfileService service, ISynchronizer copy, SynchronizerServices services)
    : SynchronizerBase(services)
{
    public override void Dispose()
    {
        base.Dispose();
        copy.Dispose();
    }

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        // Whatever lies there, the server has the last word.
        await copy.Synchronize();
        var (name, known, unsent) = (profile.Nickname, profile.Family, profile.Find<UnsentChange>());
        try
        {
            if (unsent is not { KeepsName: false })
            {
                var there = await service.Get(profile.Id);
                if (IsChanged()) return;
                profile.Nickname = name = there.Nickname;
                if (unsent is null) profile.Family = there.Family;
            }
            if (unsent is null) return;
            await service.Update(profile);
            if (!IsChanged()) profile.Forget<UnsentChange>();
        }
        catch (ServiceException exception)
        {
            throw new SynchronizationException(state, exception);
        }

        // Who changes the child meanwhile is sent the next time.
        bool IsChanged() => profile.Nickname != name || !profile.Family.Equals(known);
    }
}
