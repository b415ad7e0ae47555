namespace Pawnhollow.Shelf;

public static class SyncProfileManagerExtensions
{
    /// <summary>Adds a child when the cloud has told what it has, and lets it be the one who plays.</summary>
    public static async Task<IProfile> SynchronizedAddAndSelect(this ISyncProfileManager sync, IProfileManager children, IProfile child, CancellationToken token = default)
    {
        await sync.SynchronizedAdd(child, token);
        return children.Current = children.Get(child.Id)!;
    }
}
