namespace Pawnhollow.Engine;

/// <summary>
/// Marks a member that the container sets after construction and before a component's OnCreated. An optional member keeps its value if
/// nothing is bound. On a constructor: marks the one to call.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Constructor)]
public sealed class InjectAttribute : Attribute
{
    public bool Optional { get; init; }
}
