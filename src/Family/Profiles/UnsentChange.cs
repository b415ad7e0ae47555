namespace Pawnhollow.Family;

/// <summary>Records which data of a profile was changed on this device and not sent to the server yet.</summary>
[Stored("UnsentChange")]
public sealed record UnsentChange : IProfileMetadata
{
    /// <summary>Nothing was changed.</summary>
    public static UnsentChange None { get; } = new() { KeepsName = true, KeepsFace = true, KeepsBirthday = true };

    /// <summary>Whether the name was not changed here. Then the server's name wins.</summary>
    [Stored("keepsName")] public bool KeepsName { get; init; }

    /// <summary>Whether the avatar was not changed here.</summary>
    [Stored("keepsFace")] public bool KeepsFace { get; init; }

    /// <summary>Whether the birthday was not changed here.</summary>
    [Stored("keepsBirthday")] public bool KeepsBirthday { get; init; }

    /// <summary>Combines what was changed here with all other data from elsewhere.</summary>
    public ProfileMetadata Merge(ProfileMetadata here, ProfileMetadata there) => new()
    {
        EmoteId = KeepsFace ? there.EmoteId : here.EmoteId,
        Birthday = KeepsBirthday ? there.Birthday : here.Birthday,
    };

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnsentChange);
}
