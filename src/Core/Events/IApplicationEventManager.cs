namespace Pawnhollow.Core;

public interface IApplicationEventManager
{
    /// <summary>One added twice is told twice.</summary>
    void Add(IApplicationEventHandler handler);

    void Remove(IApplicationEventHandler handler);
}
