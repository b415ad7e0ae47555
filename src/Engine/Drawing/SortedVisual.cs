namespace Pawnhollow.Engine;

/// <summary>A visual in a list that is sorted from back to front.</summary>
internal readonly record struct SortedVisual(Visual Visual, DrawGroup Group);
