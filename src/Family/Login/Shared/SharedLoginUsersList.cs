namespace Pawnhollow.Family;

/// <summary>The accounts that all games of the maker on this computer know, the newest first.</summary>
[Stored("SharedLoginUsersList")]
public sealed class SharedLoginUsersList
{
    [Stored("users")] public List<SharedLoginUser> Users { get; set; } = [];

    /// <summary>The accounts that have no name yet.</summary>
    [Stored("stubUsers")] public List<SharedLoginUser> StubUsers { get; set; } = [];

    public IEnumerable<SharedLoginUser> All => StubUsers.Concat(Users);

    /// <summary>An account stands here once, in front of the others of its kind.</summary>
    public void Add(SharedLoginUser user)
    {
        Remove(user.Uuid);
        (user.IsStubUser ? StubUsers : Users).Insert(0, user);
    }

    public void Remove(string uuid)
    {
        Users.RemoveAll(user => user.Uuid == uuid);
        StubUsers.RemoveAll(user => user.Uuid == uuid);
    }

    /// <summary>Those with which a parent in this world can be signed in now.</summary>
    public SharedLoginUsersList Usable(string environment, TimeProvider calendar) => new()
    {
        Users = Users.FindAll(user => user.Environment == environment && user.IsValid(calendar)),
        StubUsers = StubUsers.FindAll(user => user.Environment == environment && user.IsValid(calendar)),
    };
}
