namespace Pawnhollow.Shelf;

/// <summary>An animation that plays before a scene is loaded.</summary>
public interface ISceneLoaderAnimation
{
    Task Animate();
}
