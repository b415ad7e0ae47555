namespace Pawnhollow.Engine;

/// <summary>Sets the member to the nearest matching component on the same object or its ancestors.</summary>
public sealed class ParentAttribute : ReferenceAttribute;
