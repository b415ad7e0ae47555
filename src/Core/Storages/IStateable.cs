namespace Pawnhollow.Core;

/// <summary>An object whose whole state can be taken out and put in.</summary>
public interface IStateable<T>
{
    T GetState();

    void SetState(T state);
}
