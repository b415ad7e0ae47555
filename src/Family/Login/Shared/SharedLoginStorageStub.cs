namespace Pawnhollow.Family;

/// <summary>Keeps the shared accounts in memory only, so no other game sees them.</summary>
public sealed class SharedLoginStorageStub(SharedLoginUsersList? known = null) : ISharedLoginStorage
{
    private readonly SharedLoginUsersList list = known ?? new();

    public SharedLoginUsersList Read() => list;

    public void Change(Action<SharedLoginUsersList> change) => change(list);
}
