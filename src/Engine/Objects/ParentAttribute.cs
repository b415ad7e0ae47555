namespace Pawnhollow.Engine;

/// <summary>A component of an object above.</summary>
public sealed class ParentAttribute : ReferenceAttribute;
