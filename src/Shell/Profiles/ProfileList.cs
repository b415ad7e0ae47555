namespace Pawnhollow.Shell;

/// <summary>All children of an account, as the server tells of them.</summary>
[Stored("ProfileList")]
internal sealed class ProfileList
{
    [Stored("profiles")] public List<ProfileDto>? Profiles { get; set; }
}
