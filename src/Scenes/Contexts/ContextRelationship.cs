namespace Pawnhollow.Scenes;

/// <summary>Which services a new scene can use, relative to the scene that loads it.</summary>
public enum ContextRelationship
{
    /// <summary>The services of the parent scene in <see cref="SceneContextSettings"/>, or only those of the game.</summary>
    None = 0,

    /// <summary>The services of the loading scene.</summary>
    Child = 1,

    /// <summary>The services of the loading scene's parents.</summary>
    Sibling = 2,
}
