namespace Pawnhollow.Backend;

/// <summary>A user who can sign in.</summary>
public interface IUserInfo
{
    string Id { get; }

    /// <summary>Name for display.</summary>
    string UserName { get; }
}
