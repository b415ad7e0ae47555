namespace Pawnhollow.Core;

/// <summary>A saved object in a <see cref="Save"/>: its identifier, and its record as a text.</summary>
public readonly record struct SaveEntity(string Guid, string Data);
