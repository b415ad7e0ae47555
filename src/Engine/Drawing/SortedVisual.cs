namespace Pawnhollow.Engine;

/// <summary>A visual in its place between the others.</summary>
internal readonly record struct SortedVisual(Visual Visual, DrawGroup Group);
