namespace Pawnhollow.Core;

/// <summary>
/// An object that a service identifies by an id, such as a child or a class. Without an id it can't be requested or told from others.
/// </summary>
public interface IHasId
{
    string Id { get; }
}
