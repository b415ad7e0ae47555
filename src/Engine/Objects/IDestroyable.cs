namespace Pawnhollow.Engine;

/// <summary>An object that may be destroyed while others still have a reference to it.</summary>
public interface IDestroyable
{
    /// <summary>False as soon as the object is destroyed.</summary>
    bool IsAlive { get; }
}
