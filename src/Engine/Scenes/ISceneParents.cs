namespace Pawnhollow.Engine;

/// <summary>Defines the parents of a scene, whose services it inherits. Without a binding, the game is the parent of all scenes.</summary>
public interface ISceneParents
{
    /// <summary>
    /// Returns the names of all possible parents of a scene, or none. Those that are loaded become its parents; if none is, the first one
    /// is loaded with the scene.
    /// </summary>
    IReadOnlyList<string> ParentsOf(string scene);
}
