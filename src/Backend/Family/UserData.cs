namespace Pawnhollow.Backend;

/// <summary>What the family's service answers when it is asked for an account.</summary>
[Stored("UserData")]
public sealed class UserData
{
    [Stored("user")] public ServiceUser? User { get; set; }
}
