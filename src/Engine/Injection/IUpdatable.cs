namespace Pawnhollow.Engine;

/// <summary>A service that does something in every frame, before the components do.</summary>
public interface IUpdatable
{
    void Update();
}
