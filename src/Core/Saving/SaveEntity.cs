namespace Pawnhollow.Core;

/// <summary>A saved object in a <see cref="Save"/>: its id, and its record as text.</summary>
public readonly record struct SaveEntity(string Guid, string Data);
