namespace Pawnhollow.Sync;

/// <summary>Knows how safe it is what children have found. All texts and signs that say something about it are made from this.</summary>
public sealed class ChildrenSafety(IProfileManager children, ProfileSynchronizerManager synchronizers, DataStorageManager storages)
{
    /// <summary>How safe all children are, which is as safe as the one who is furthest behind.</summary>
    public Safety OfAll => Of(children);

    /// <summary>How safe those children are who leave with their account. Those who live on this device alone stay.</summary>
    public Safety OfLeaving => Of(children.Where(child => child.Account.Length > 0));

    public Safety Of(IProfile child)
    {
        if (!synchronizers.IsInCloud(child)) return Safety.OnlyHere;
        var synchronizer = synchronizers.GetOrCreate(child);
        if (synchronizer.IsSynchronizing || storages.IsDirty(child.Id)) return Safety.OnItsWay;
        var safety = synchronizer.State switch
        {
            SynchronizationState.Synchronized => Safety.Safe,
            SynchronizationState.Faulted => synchronizer.Fault is { IsAllSent: true } || ProfileStateSynchronizationException.IsCauseOf(synchronizer.Fault)
                ? Safety.Safe : Safety.OnlyHere,
            _ => Safety.NotYet,
        };
        return safety == Safety.Safe && synchronizer.HasMore ? Safety.OnItsWay : safety;
    }

    public Safety Of(IEnumerable<IProfile> some) => some.Select(Of).DefaultIfEmpty(Safety.Safe).Min();
}
