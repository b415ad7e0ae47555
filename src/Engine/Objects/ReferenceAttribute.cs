namespace Pawnhollow.Engine;

/// <summary>
/// Base class of the attributes that set a member from the object tree before the component is created. A member that has a value keeps it,
/// so that a template can set it too.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class ReferenceAttribute : Attribute
{
    /// <summary>Whether the component works without the reference. Otherwise a missing one is an error.</summary>
    public bool Optional { get; init; }
}
