namespace Pawnhollow.Engine;

/// <summary>Knows under which scenes another one hangs. Where a game binds none, all hang under the game.</summary>
public interface ISceneParents
{
    /// <summary>
    /// The names of all that can be above a scene, or none. It hangs under those of them that are there; when there is none, the first
    /// one comes with it.
    /// </summary>
    IReadOnlyList<string> ParentsOf(string scene);
}
