namespace Pawnhollow.Engine;

/// <summary>A service that is started once its container is complete, in binding order.</summary>
public interface IStartable
{
    void Start();
}
