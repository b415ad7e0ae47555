namespace Pawnhollow.Family;

/// <summary>Says what was changed about the child on this device, of which the server has yet to hear.</summary>
[Stored("UnsentChange")]
public sealed record UnsentChange : IProfileMetadata
{
    /// <summary>Nothing has changed yet.</summary>
    public static UnsentChange None { get; } = new() { KeepsName = true, KeepsFace = true, KeepsBirthday = true };

    /// <summary>Whether its name was not changed here. Then the name that it may have been given elsewhere holds.</summary>
    [Stored("keepsName")] public bool KeepsName { get; init; }

    /// <summary>Whether its face was not changed here.</summary>
    [Stored("keepsFace")] public bool KeepsFace { get; init; }

    /// <summary>Whether its birthday was not changed here.</summary>
    [Stored("keepsBirthday")] public bool KeepsBirthday { get; init; }

    /// <summary>What was changed here, and all else as it is known elsewhere.</summary>
    public ProfileMetadata Merge(ProfileMetadata here, ProfileMetadata there) => new()
    {
        EmoteId = KeepsFace ? there.EmoteId : here.EmoteId,
        Birthday = KeepsBirthday ? there.Birthday : here.Birthday,
    };

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnsentChange);
}
