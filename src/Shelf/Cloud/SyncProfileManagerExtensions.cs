namespace Pawnhollow.Shelf;

public static class SyncProfileManagerExtensions
{
    /// <summary>Adds a profile, waits for its synchronisation with the cloud and makes it the current one.</summary>
    public static async Task<IProfile> SynchronizedAddAndSelect(this ISyncProfileManager sync, IProfileManager children, IProfile child,
        CancellationToken token = default)
    {
        await sync.SynchronizedAdd(child, token);
        return children.Current = children.Get(child.Id)!;
    }
}
