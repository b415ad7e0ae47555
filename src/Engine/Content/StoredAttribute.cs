namespace Pawnhollow.Engine;

/// <summary>
/// The name under which a class or a member is saved. It is a file format: the C# name can change, this one can't.
/// Saved members have a setter.
/// </summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Property | AttributeTargets.Field,
    Inherited = false)]
public sealed class StoredAttribute(string name) : Attribute
{
    public string Name => name;
}
