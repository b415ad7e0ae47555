namespace Pawnhollow.Family;

/// <summary>Knows no other game but what it is told, and forgets everything at the end.</summary>
public sealed class SharedLoginStorageStub(SharedLoginUsersList? known = null) : ISharedLoginStorage
{
    private readonly SharedLoginUsersList list = known ?? new();

    public SharedLoginUsersList Read() => list;

    public void Change(Action<SharedLoginUsersList> change) => change(list);
}
