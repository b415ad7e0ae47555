namespace Pawnhollow.Family;

/// <summary>The server's answer with all profiles of an account.</summary>
[Stored("ProfileList")]
internal sealed class ProfileListing
{
    [Stored("profiles")] public ReceivedList<ProfileDto>? Profiles { get; set; }
}
