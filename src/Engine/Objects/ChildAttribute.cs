namespace Pawnhollow.Engine;

/// <summary>
/// A component of the same object or of one below, sleeping ones included. With a name: of the child of that name, or
/// that child itself ("A/B" goes two levels down).
/// </summary>
public sealed class ChildAttribute(string? name = null) : ReferenceAttribute
{
    public string? Name => name;
}
