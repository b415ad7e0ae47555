namespace Pawnhollow.Core;

public interface IApplicationEventManager
{
    /// <summary>A handler that is added twice is called twice.</summary>
    void Add(IApplicationEventHandler handler);

    void Remove(IApplicationEventHandler handler);
}
