namespace Pawnhollow.Core;

/// <summary>A saved member: the stored names of component and member, and the value as text.</summary>
public readonly record struct SaveDataField(
    [property: Stored("c")] string Component, [property: Stored("f")] string Member, [property: Stored("d")] string? Value);
