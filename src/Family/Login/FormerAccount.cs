namespace Pawnhollow.Family;

/// <summary>A parent's account that is no longer signed in here, with what tells whether it still exists.</summary>
[Stored("FormerAccount")]
public sealed class FormerAccount
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("userName")] public string UserName { get; set; } = "";

    /// <summary>The name by which its parent knows it. Empty in data of older versions.</summary>
    [Stored("name")] public string Name { get; set; } = "";
}
