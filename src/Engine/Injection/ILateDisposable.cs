namespace Pawnhollow.Engine;

/// <summary>A service that has something left to do when all others are disposed, such as writing to disk.</summary>
public interface ILateDisposable
{
    void LateDispose();
}
