namespace Pawnhollow.Scenes;

/// <summary>
/// Loads scenes whose services hang together: a child's profile, under it the game, under that a match. Each scene has a loader of
/// its own, and so has the game.
/// </summary>
public interface ISceneContextLoader
{
    /// <summary>The scene to which it belongs; none for that of the game.</summary>
    Scene? Context { get; }

    /// <summary>All scenes that there are.</summary>
    SceneList Registry { get; }

    /// <summary>
    /// Loads a scene and brings back its own loader. Unless it comes additively, it takes the place of all that hang under the same
    /// parent; without a parent, of all scenes.
    /// </summary>
    Task<ISceneContextLoader> LoadScene(string name, ContextRelationship relationship = ContextRelationship.None, SceneLoadOptions? how = null);

    /// <summary>Takes a scene away with all that lives in it.</summary>
    void UnloadScene(string name);
}
