namespace Pawnhollow.Core;

/// <summary>Something that a service knows by an id, such as a child or a class. Without one it can't be asked for, nor told from others.</summary>
public interface IHasId
{
    string Id { get; }
}
