namespace Pawnhollow.Core;

/// <summary>An object whose whole state can be read and replaced.</summary>
public interface IStateable<T>
{
    T GetState();

    void SetState(T state);
}
