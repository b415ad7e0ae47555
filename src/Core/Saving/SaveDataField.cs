namespace Pawnhollow.Core;

/// <summary>A saved member: the component and the member by their stored names, and the value as a text.</summary>
public readonly record struct SaveDataField(
    [property: Stored("c")] string Component, [property: Stored("f")] string Member, [property: Stored("d")] string? Value);
