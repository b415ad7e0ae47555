namespace Pawnhollow.Family;

/// <summary>Knows no other game, and forgets everything at the end.</summary>
public sealed class SharedLoginStorageStub : ISharedLoginStorage
{
    private readonly SharedLoginUsersList list = new();

    public SharedLoginUsersList Read() => list;

    public void Change(Action<SharedLoginUsersList> change) => change(list);
}
