namespace Pawnhollow.Engine;

/// <summary>
/// The name under which a class or member is saved. It is part of the file format: the C# name can change, this one must not. Saved
/// members need a setter.
/// </summary>
[AttributeUsage(
    AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Property | AttributeTargets.Field,
    Inherited = false)]
public sealed class StoredAttribute(string name) : Attribute
{
    public string Name => name;
}
