namespace Pawnhollow.Shelf;

/// <summary>
/// Loads scenes with nested service containers: the profile, below it the game, below that a match. Each scene has its own loader, and so
/// has the game.
/// </summary>
public interface ISceneContextLoader
{
    /// <summary>The scene of this loader; null for the game's loader.</summary>
    Scene? Context { get; }

    SceneList Registry { get; }

    /// <summary>
    /// Loads a scene and returns its loader. Unless it is additive, it replaces all scenes with the same parent; without a parent, all
    /// scenes.
    /// </summary>
    Task<ISceneContextLoader> LoadScene(string name, ContextRelationship relationship = ContextRelationship.None, SceneLoadOptions? how = null);

    void UnloadScene(string name);
}
