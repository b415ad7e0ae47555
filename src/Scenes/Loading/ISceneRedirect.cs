namespace Pawnhollow.Scenes;

/// <summary>Does something behind the cover before a scene comes, and may lead the child to another one.</summary>
public interface ISceneRedirect
{
    /// <summary>The name of the scene that comes.</summary>
    Task<string> Redirect(string scene);
}
