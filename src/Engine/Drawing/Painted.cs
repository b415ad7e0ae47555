namespace Pawnhollow.Engine;

/// <summary>A visual in its place between the others.</summary>
internal readonly record struct Painted(Visual Visual, PaintGroup Group);
