namespace Pawnhollow.Framework;

/// <summary>What one sees of a child in a <see cref="ProfileList"/>.</summary>
/// <param name="Id">Tells it from the others.</param>
/// <param name="Face">The name of its face.</param>
/// <param name="Name">What it is called; empty without a name.</param>
public sealed record ProfileListItem(string Id, string? Face, string Name)
{
    /// <summary>Whether it is still on its way, and can't play yet.</summary>
    public bool IsExpected { get; init; }
}
