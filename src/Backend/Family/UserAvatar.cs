/*
 * Carries the picture details that ServiceUser holds in its nullable Avatar; a new instance has
 * empty texts and zero sizes, and, being a record, compares by these values.
 */
namespace Pawnhollow.Backend;

/// <summary>Profile picture of an account.</summary>
[Stored("UserAvatar")]
public sealed record UserAvatar
{
    [Stored("type")] public string Type { get; set; } = "";

    [Stored("id")] public string Id { get; set; } = "";

    [Stored("externalAvatarId")] public string ExternalAvatarId { get; set; } = "";

    [Stored("url")] public string Url { get; set; } = "";

    [Stored("contentType")] public string ContentType { get; set; } = "";

    [Stored("width")] public int Width { get; set; }

    [Stored("height")] public int Height { get; set; }
}
