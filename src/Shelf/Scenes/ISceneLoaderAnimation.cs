namespace Pawnhollow.Shelf;

/// <summary>Says goodbye before a scene is loaded.</summary>
public interface ISceneLoaderAnimation
{
    Task Animate();
}
