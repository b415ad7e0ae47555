namespace Pawnhollow.Engine;

/// <summary>A service that begins by itself once its container is complete, in the order of the bindings.</summary>
public interface IStartable
{
    void Start();
}
