namespace Pawnhollow.Core;

/// <summary>
/// The names of the children on this device, which are removed from problem reports. Implemented by the project that manages the profiles.
/// </summary>
public interface IChildrenNames
{
    IEnumerable<string> All { get; }
}
