namespace Pawnhollow.Engine;

/// <summary>A component of the same object.</summary>
public sealed class SelfAttribute : ReferenceAttribute;
