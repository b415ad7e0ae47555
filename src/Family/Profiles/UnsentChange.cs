namespace Pawnhollow.Family;

/// <summary>Records which data of a profile was changed on this device and not sent to the server yet.</summary>
[Stored("UnsentChange")]
public sealed record UnsentChange : IProfileMetadata
{
    /// <summary>Nothing was changed.</summary>
    public static UnsentChange None { get; } = new() { KeepsName = true, KeepsFace = true, KeepsBirthday = true };

    /// <summary>Whether the name was not changed on this device. Then the server's name wins.</summary>
    [Stored("keepsName")] public bool KeepsName { get; init; }

    /// <summary>Whether the avatar was not changed on this device.</summary>
    [Stored("keepsFace")] public bool KeepsFace { get; init; }

    /// <summary>Whether the birthday was not changed on this device.</summary>
    [Stored("keepsBirthday")] public bool KeepsBirthday { get; init; }

    /// <summary>Returns the values that were changed on this device, and all others from the server or the cloud, if these have any.</summary>
    public ProfileMetadata Merge(ProfileMetadata here, ProfileMetadata there) => new()
    {
        EmoteId = KeepsFace && there.EmoteId.Length > 0 ? there.EmoteId : here.EmoteId,
        Birthday = KeepsBirthday && there.Birthday.Count > 0 ? there.Birthday : here.Birthday,
    };

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnsentChange);
}
