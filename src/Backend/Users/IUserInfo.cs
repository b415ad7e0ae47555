namespace Pawnhollow.Backend;

/// <summary>A person who can sign in.</summary>
public interface IUserInfo
{
    string Id { get; }

    /// <summary>By which the game greets him.</summary>
    string UserName { get; }
}
