namespace Pawnhollow.Family;

/// <summary>A child whom a parent has added, as long as its account has not taken it in.</summary>
[Stored("ExpectedChild")]
public sealed class PendingProfile
{
    /// <summary>The account that was signed in; empty when that is gone, and any may take the child in.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    [Stored("emoteId")] public string Face { get; set; } = "";

    [Stored("birthday")] public List<int> Birthday { get; set; } = [];

    /// <summary>Whether a parent has changed his mind. Should the account have taken it in all the same, it is deleted there.</summary>
    [Stored("isUnwanted")] public bool IsCancelled { get; set; }

    /// <summary>Whether the account was asked before, and perhaps only its answer was lost. Of one that comes from the disk nobody knows.</summary>
    internal bool MayExist { get; set; } = true;

    /// <summary>The child that has come of it.</summary>
    internal IProfile? Created { get; set; }

    /// <summary>As it is seen among those who are here.</summary>
    public ProfileListItem ToListed() => new($"expected {Name}", Face, $"{Name}…") { IsExpected = true };
}
