namespace Pawnhollow.Engine;

/// <summary>
/// A member that is looked up in the tree before the component is created. A member that already holds something keeps
/// it, so that a template can also set it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class ReferenceAttribute : Attribute
{
    /// <summary>Whether the component can do without.</summary>
    public bool Optional { get; init; }
}
