namespace Pawnhollow.Engine;

/// <summary>Sets the member to a component of the same object.</summary>
public sealed class SelfAttribute : ReferenceAttribute;
