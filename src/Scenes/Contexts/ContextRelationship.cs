namespace Pawnhollow.Scenes;

/// <summary>Which services a new scene can use, relative to the scene that loads it.</summary>
public enum ContextRelationship
{
    /// <summary>Those of the parent scene in <see cref="SceneContextSettings"/>, or only those of the game.</summary>
    None = 0,

    /// <summary>Those of the loading scene.</summary>
    Child = 1,

    /// <summary>Those of the loading scene's parents.</summary>
    Sibling = 2,
}
