namespace Pawnhollow.Core;

/// <summary>Somebody whose whole state can be taken out and put in.</summary>
public interface IStateable<T>
{
    T GetState();

    void SetState(T state);
}
