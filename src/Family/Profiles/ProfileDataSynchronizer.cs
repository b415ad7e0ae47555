namespace Pawnhollow.Family;

/// <summary>
/// Keeps name, face and birthday of a child in line with the server. What was changed here is sent, also days later; else what the
/// server knows holds. A copy lies in the cloud, for when the server keeps silent.
/// </summary>
public sealed class ProfileDataSynchronizer(IProfile profile, IProfileService service, ISynchronizer copy, FailureNotices notices, SynchronizerServices services)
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
        // Whatever lies there, the server has the last word, and what was changed here goes before both.
        var own = profile.Family;
        await copy.Synchronize();
        var (name, copied, unsent) = (profile.Nickname, profile.Family, profile.Find<UnsentChange>());
        var known = profile.Family = unsent?.Merge(own, copied) ?? copied;
        try
        {
            var there = await service.Get(profile.Id);
            if (IsChanged()) return;
            if (unsent is not { KeepsName: false }) profile.Nickname = name = there.Nickname;
            profile.Family = known = unsent?.Merge(known, there.Family) ?? there.Family;
            if (unsent is null) return;
            try
            {
                await service.Update(profile);
            }
            catch (ServiceException exception) when (!IsChanged() && name != there.Nickname && ServiceFaults.IsForEver(exception))
            {
                // It may be the name. All else goes with the one that the account knows.
                var accepted = Profile.CopyOf(profile);
                accepted.Nickname = there.Nickname;
                await service.Update(accepted);
                notices.Add("late-name", NameValidator.Shorten(name), profile.Account);
                if (IsChanged()) return;
                profile.Nickname = name = there.Nickname;
            }
            if (IsChanged()) return;
            profile.Forget<UnsentChange>();
            // The copy gets it the next time.
            if (!known.Equals(copied)) profile.InternalUpdate();
        }
        catch (ServiceException exception)
        {
            throw new SynchronizationException(state, exception);
        }

        // Who changes the child meanwhile is sent the next time.
        bool IsChanged() => profile.Nickname != name || !profile.Family.Equals(known);
    }
}
