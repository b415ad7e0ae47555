namespace Pawnhollow.Core;

/// <summary>What the children of this device are called, which nobody else may learn. The room that knows the children fills it.</summary>
public interface IChildrenNames
{
    IEnumerable<string> All { get; }
}
