namespace Pawnhollow.Engine;

/// <summary>A service with work left after all others are disposed, such as writing to disk.</summary>
public interface ILateDisposable
{
    void LateDispose();
}
