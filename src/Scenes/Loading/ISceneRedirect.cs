namespace Pawnhollow.Scenes;

/// <summary>
/// Runs behind the cover before a scene is loaded, for example to synchronize progress. May replace the scene by another one.
/// </summary>
public interface ISceneRedirect
{
    /// <summary>Returns the name of the scene to load instead of <paramref name="scene"/>, or the same name.</summary>
    Task<string> Redirect(string scene);
}
