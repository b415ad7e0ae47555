namespace Pawnhollow.Family;

/// <summary>A parent's account that is no longer signed in here, with what tells whether it still exists.</summary>
[Stored("FormerAccount")]
public sealed class FormerAccount
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("userName")] public string UserName { get; set; } = "";

    /// <summary>E-mail address or user name, for messages to parents. Empty in data of older versions.</summary>
    [Stored("name")] public string Name { get; set; } = "";
}
