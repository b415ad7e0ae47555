namespace Pawnhollow.Family;

/// <summary>The accounts that the publisher's games on this computer share, the newest first.</summary>
[Stored("SharedLoginUsersList")]
public sealed class SharedLoginUsersList
{
    [Stored("users")] public List<SharedLoginUser> Users { get; set; } = [];

    /// <summary>The anonymous accounts.</summary>
    [Stored("stubUsers")] public List<SharedLoginUser> StubUsers { get; set; } = [];

    public IEnumerable<SharedLoginUser> All => StubUsers.Concat(Users);

    /// <summary>Adds an account in front of the others of its kind, and removes its older entry.</summary>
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

    /// <summary>Returns the accounts of an environment to which a parent can sign in now.</summary>
    public SharedLoginUsersList Usable(string environment, TimeProvider calendar) => new()
    {
        Users = Users.FindAll(user => user.Environment == environment && user.IsValid(calendar)),
        StubUsers = StubUsers.FindAll(user => user.Environment == environment && user.IsValid(calendar)),
    };
}
