namespace Pawnhollow.Engine;

/// <summary>
/// A member that the container fills before the object is created. An optional one keeps its value when nothing is bound.
/// On a constructor: the one to call.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Constructor)]
public sealed class InjectAttribute : Attribute
{
    public bool Optional { get; init; }
}
