namespace Pawnhollow.Engine;

/// <summary>A service that is updated in each frame, before <c>Update</c> of the components.</summary>
public interface IUpdatable
{
    void Update();
}
