/*
 * Receives one profile from a server answer and converts it with ToProfile, which turns a missing
 * avatar into an empty name and a missing birthday into an empty list.
 */
namespace Pawnhollow.Family;

/// <summary>A profile as the server sends it.</summary>
[Stored("ProfileDto")]
internal sealed class ProfileDto : IHasId
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("nickname")] public string Nickname { get; set; } = "";

    [Stored("avatar")] public Avatar? Face { get; set; }

    [Stored("birthday")] public int[]? Birthday { get; set; }

    /// <summary>
    /// An empty id is rejected because later requests address the profile by it.
    /// </summary>
    public Profile ToProfile() => Id.Length > 0
        ? new Profile(Id, Nickname, new ProfileMetadata { EmoteId = Face?.EmoteId ?? "", Birthday = Birthday ?? [] })
        : throw new UnreadableAnswerException("The server has returned a profile without an id.");

    [Stored("Avatar")]
    internal sealed class Avatar
    {
        [Stored("emoteId")] public string EmoteId { get; set; } = "";
    }
}
