namespace Pawnhollow.Engine;

/// <summary>
/// Sets the member to the first matching component on the same object or its descendants, including inactive ones. With a name, sets it to
/// the component of the child of that name, or to the child itself if the member is a GameObject. "A/B" is the child B of the child A.
/// </summary>
public sealed class ChildAttribute(string? name = null) : ReferenceAttribute
{
    public string? Name => name;
}
