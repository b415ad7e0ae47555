namespace Pawnhollow.Engine;

/// <summary>Something that can be gone while others still hold it.</summary>
public interface IDestroyable
{
    /// <summary>False from the moment in which it is destroyed.</summary>
    bool IsAlive { get; }
}
