namespace Pawnhollow.Framework;

/// <summary>A profile as it appears in a <see cref="ProfileList"/>.</summary>
/// <param name="Id">Id of the profile.</param>
/// <param name="Face">Name of the avatar.</param>
/// <param name="Name">Name of the profile; may be empty.</param>
public sealed record ProfileListItem(
    [property: Stored("id")] string Id, [property: Stored("emoteId")] string? Face, [property: Stored("nickname")] string Name)
{
    /// <summary>Crowns to show beside the avatar; null for none.</summary>
    public int? Crowns { get; init; }
}
